using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Hands the hits on its parts over to a large obstacle. No part is ever collected by itself.
/// <typeparam name="TKind">the obstacle's kind component</typeparam>
/// <typeparam name="TPart">on its parts</typeparam>
public abstract class LargeItemHitSystem<TKind, TPart> : BoardSystem
{
    readonly Dictionary<Entity, int> items = [];
    Query hit = null!;

    protected override void Created()
    {
        RequireMainLoop();
        hit = Require<TPart, LargeItemPartComponent, ReadyToCollectComponent>();
    }

    protected sealed override void Update(float delta)
    {
        items.Clear();
        foreach (var part in hit)
        {
            var item = World.Get<LargeItemPartComponent>(part).Item;
            items[item] = items.GetValueOrDefault(item) + 1;
            Forget(part);
            Spare(part, Board.CollectDelays.CollectCooldownDefault.Delay);
        }
        foreach (var (item, parts) in items)
            // It may be going already.
            if (!World.Has<CollectHandlerComponent>(item) && TakeHit(item, parts))
                Sounds.DispatchEventByComponent(Board.Kinds, ComponentType.Of<TKind>());
    }

    /// Takes all hits off the part, also those that are still to come.
    protected void Forget(Entity part)
    {
        World.Remove<CollectHandlerComponent>(part);
        World.Remove<ReadyToCollectComponent>(part);
        World.Remove<AreaCheckProcessedComponent>(part);
        World.Remove<CollectedByRocket>(part);
        World.Remove<IsCollectedByRainbow>(part);
        World.Remove<IsCollectedByRainbowCombo>(part);
    }

    /// The part feels nothing for so many seconds.
    protected void Spare(Entity part, float seconds) => World.Add(part, new AreaDamageDoneComponent(seconds));

    /// <param name="parts">how many of them were hit in this frame</param>
    /// <returns>false when the hit is lost on it</returns>
    protected abstract bool TakeHit(Entity item, int parts);
}
