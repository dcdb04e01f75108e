using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes the one thing that the player taps, or what covers its cell.
public sealed class MiniHammerSystem : BoosterSystem<BoosterMiniHammerComponent>
{
    Query topEffects = null!, items = null!;
    SplitDamageDisposeSystem splitDamage = null!;

    protected override void Created()
    {
        base.Created();
        topEffects = Find(Match.All<FieldTopEffectComponent, AccessibleComponent, PositionComponent>()
            .None<CollectHandlerComponent, BombReactionBlockComponent, ObstacleCollectBlockComponent>());
        items = Find(Match.All<FieldItemComponent, ItemCollectableComponent, AccessibleComponent, PositionComponent>()
            .None<CollectHandlerComponent, ItemMovingComponent, BushItemComponent, BombReactionBlockComponent>().None<ObstacleCollectBlockComponent>());
        splitDamage = World.System<SplitDamageDisposeSystem>();
    }

    protected override void Update(float delta)
    {
        if (TakeTap() is { } cell)
            End(Hit(topEffects, cell) || Hit(items, cell));
    }

    /// A wheel feels nothing while its vase waits for a free cell.
    bool FeelsHits(Entity thing) => !World.TryGet<LargeItemPartComponent>(thing, out var part) || !World.Has<WheelNeedDropComponent>(part.Item);

    bool Hit(Query things, Cell cell)
    {
        var isHit = false;
        foreach (var thing in things)
        {
            if (World.Get<PositionComponent>(thing).Position != cell || !FeelsHits(thing))
                continue;
            isHit = true;
            var request = Board.CollectDelays.WithShortDelay;
            if (World.Has<SplitCollectTargetComponent>(thing))
                splitDamage.CreateDamage(cell, request.Delta, SplitDamageType.Default, VisualTags.None, splitDamage.IncrementSourceId());
            else
                World.Add(thing, request);
        }
        if (isHit)
            World.Add<MiniHammerBombComponent>(BombHelper.CreateExplosion(World, ComponentType.Of<PointBombComponent>(),
                cell, Board.Positions.GetCellCenterPosition(cell, 0)));
        return isHit;
    }
}
