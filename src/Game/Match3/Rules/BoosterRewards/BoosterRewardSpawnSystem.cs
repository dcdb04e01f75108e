using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Turns the chosen items into their bombs, once the level has been shown.
public sealed class BoosterRewardSpawnSystem : BaseSpawnSystem<BombRewardTargetComponent>
{
    protected override void Created()
    {
        base.Created();
        Require<BoosterRewardReadyComponent>();
    }

    protected override void AdditionalActions(Entity bomb, Entity target)
    {
        World.Add<FieldItemComponent>(bomb);
        World.Remove<FieldItemComponent>(target);
        if (!World.Has<CollectHandlerComponent>(target))
            World.Add(target, Board.CollectDelays.WithShortDelay);
    }
}
