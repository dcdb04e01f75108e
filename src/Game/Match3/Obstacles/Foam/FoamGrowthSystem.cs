using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets one more foam grow after each move that has hurt none: as soon as the move has played out, or the next one is made.
public sealed class FoamGrowthSystem : BoardSystem
{
    static readonly Match
        // Under mist it neither grows nor can be hurt.
        Foam = Match.All<FoamItemComponent, FieldItemComponent, PositionComponent, AccessibleComponent>().None<ObstacleCollectBlockComponent>(),
        Bombs = Match.All<BombTypeComponent, FieldItemComponent>();

    /// Whom it takes the cell from, the dearest last.
    static readonly Match[] Prey =
    [
        Match.All<FieldItemComponent, SimpleItemComponent>().None<MatchingBlockComponent, ItemSimpleMovingComponent>(),
        Match.All<FieldPlaceEmptyComponent>(),
        Bombs.And<PlaneComponent>(), Bombs.And<RocketComponent>(), Bombs.And<Bomb5ItemComponent>(), Bombs.And<RainbowBombComponent>(),
    ];

    readonly HashSet<Cell> besideFoam = [];
    readonly List<Entity> candidates = [];
    Query foam = null!, hurtFoam = null!, idle = null!, explodingBombs = null!, spentMove = null!;
    Query[] prey = [];
    int uncheckedMoves;
    bool isHurt;

    protected override void Created()
    {
        RequireMainLoop();
        foam = Find(Foam.None<DestroyOnNextUpdateComponent, DestructionComponent>());
        hurtFoam = Find(Foam.And<CollectHandlerComponent>());
        idle = Find<IdleComponent>();
        explodingBombs = Find<BombTypeComponent, FieldItemComponent, AccessibleComponent, CollectHandlerComponent>();
        spentMove = Find<MoveProgressComponent>();
        prey = [.. Prey.Select(match => Find(DeliverySystem.Free.And([.. match.RequiredTypes]).None([.. match.ExcludedTypes])))];
    }

    protected override void Update(float delta)
    {
        if (foam.IsEmpty)
        {
            // What comes later, out of a gift box, has no part in this.
            (uncheckedMoves, isHurt) = (0, false);
            return;
        }
        if (!spentMove.IsEmpty)
            uncheckedMoves = Math.Min(uncheckedMoves + 1, 2);
        // A booster between two moves spares the player nothing.
        isHurt |= uncheckedMoves > 0 && !hurtFoam.IsEmpty;
        // A tapped bomb begins its move while the board still rests.
        var hasPlayedOut = uncheckedMoves > 0 && !idle.IsEmpty && explodingBombs.IsEmpty;
        if (!hasPlayedOut && uncheckedMoves < 2)
            return;
        uncheckedMoves--;
        if (!isHurt)
            Grow();
        isHurt = false;
    }

    void Grow()
    {
        besideFoam.Clear();
        foreach (var item in foam)
        {
            var cell = World.Get<PositionComponent>(item).Position;
            besideFoam.UnionWith([cell + Cell.Up, cell + Cell.Right, cell + Cell.Down, cell + Cell.Left]);
        }
        foreach (var kind in prey)
        {
            candidates.Clear();
            foreach (var target in kind)
                if (World.Get<PositionComponent>(target).Position is var cell && besideFoam.Contains(cell))
                    candidates.Add(target);
            if (candidates.Count == 0)
                continue;
            GrowInto(candidates[Board.Random.Next(candidates.Count)]);
            return;
        }
    }

    /// What stood there is not collected: it counts for no goal, and no bomb goes off.
    void GrowInto(Entity target)
    {
        var cell = World.Get<PositionComponent>(target).Position;
        if (World.Has<FieldItemComponent>(target))
        {
            Board.Views[target].HideAnimated();
            World.Destroy(target);
        }
        Board.Places.UpdatePlaceInfo(cell, isEmpty: false);
        var grown = Board.Factory.CreateItem(VisualTags.Foam, cell);
        World.Add<AccessibleComponent>(grown);
        Board.Views[grown].OnSpawn();
    }
}
