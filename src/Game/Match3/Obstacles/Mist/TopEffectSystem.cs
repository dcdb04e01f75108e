using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Keeps out of play what lies under mist: the place, its items, whatever falls in, and the walls around. Where there is mist,
/// foam does the same.
///
/// Elsewhere it takes the same tags off, whoever has set them: who keeps them himself says so with RestoreBlockComponent.
public sealed class TopEffectSystem : BoardSystem
{
    /// The first one tells whether something has them all.
    static readonly ComponentType[] Blocks =
    [
        Of<ControlBlockComponent>(), Of<MatchingBlockComponent>(), Of<ReshuffleBlockComponent>(), Of<HintBlockComponent>(), Of<SpawnBlockComponent>(),
        Of<CarpetBlockComponent>(), Of<DelayedDamageBlockComponent>(), Of<RainbowBlockComponent>(), Of<ObstacleCollectBlockComponent>(),
        Of<BolideDestroyerBlockComponent>(), Of<RainbowReactionBlockComponent>(),
    ];

    readonly HashSet<Cell> covered = [], misty = [];
    Query mist = null!, topEffects = null!, open = null!, blocked = null!, waiting = null!, walls = null!;
    int seen = -1;

    protected override void Created()
    {
        RequireMainLoop();
        mist = Find<MistTopEffectComponent, FieldTopEffectComponent, PositionComponent>();
        topEffects = Find<FieldTopEffectComponent, PositionComponent>();
        // MidLevelBlockSystem looks after what lies between the place and its item.
        var below = Match.All<PositionComponent>().None<MistTopEffectComponent, FieldMidLevelItemComponent, RestoreBlockComponent>();
        open = Find(below.Any<FieldItemComponent, FieldLowLevelItemComponent, FieldPlaceComponent>().None<ControlBlockComponent>());
        blocked = Find(below.Any(Blocks));
        waiting = Find(below.And<ControlBlockComponent, ItemReadyForMatchingComponent>());
        walls = Find<WallComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        if (mist.IsEmpty && blocked.IsEmpty)
            return;
        if (seen != topEffects.Version)
        {
            seen = topEffects.Version;
            FindCells(topEffects, covered);
            FindCells(mist, misty);
            BlockWalls();
        }
        if (!mist.IsEmpty)
            foreach (var entity in open)
                if (IsCovered(entity))
                    Block(entity);
        // It may have landed there since.
        World.Remove<ItemReadyForMatchingComponent>(waiting);
        foreach (var entity in blocked)
            if (!IsCovered(entity))
                Release(entity);
    }

    /// Foam lies under mist, but not under itself.
    bool IsCovered(Entity entity) => (World.Has<FoamItemComponent>(entity) ? misty : covered).Contains(World.Get<PositionComponent>(entity).Position);

    void Block(Entity entity)
    {
        foreach (var block in Blocks)
            World.Add(entity, block);
    }

    void Release(Entity entity)
    {
        var canMatch = World.Has<MatchingBlockComponent>(entity) && World.Has<ItemMatchingComponent>(entity);
        foreach (var block in Blocks)
            World.Remove(entity, block);
        if (canMatch)
            World.Add<ItemReadyForMatchingComponent>(entity);
    }

    void BlockWalls()
    {
        foreach (var wall in walls)
        {
            var (a, b) = WallsHelper.GetNeighbors(World.Get<WallComponent>(wall));
            if (!mist.IsEmpty && (covered.Contains(a) || covered.Contains(b)))
                World.Add<WallBlockComponent>(wall);
            else
                World.Remove<WallBlockComponent>(wall);
        }
    }
}
