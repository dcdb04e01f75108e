using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Bombs that go off by themselves: what a colour bomb makes of the items of a colour.
public sealed class DelayBombSpawnSystem : BaseSpawnSystem<DelayBombTarget>
{
    protected override void AdditionalActions(Entity bomb, Entity target)
    {
        if (World.Has<CarpetComponent>(target))
            World.Add<CarpetComponent>(bomb);
        if (World.Has<BombReactionBlockComponent>(target))
            World.Add<BombReactionBlockComponent>(bomb);
        World.Add(bomb, new CollectHandlerComponent(World.Get<DelayBombTarget>(target).Delay));
    }
}
