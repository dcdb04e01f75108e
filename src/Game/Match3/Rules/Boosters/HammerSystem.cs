using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Clears the row and the column of the cell that the player taps, as two rockets would.
public sealed class HammerSystem : BoosterSystem<BoosterHammerComponent>
{
    static readonly Cell[] Directions = [Cell.Up, Cell.Right, Cell.Down, Cell.Left];

    Query topEffects = null!, items = null!, carpetBlockers = null!;
    BolideSpawnSystem bolides = null!;
    SplitDamageDisposeSystem splitDamage = null!;

    protected override void Created()
    {
        base.Created();
        topEffects = Find(Match.All<FieldTopEffectComponent, AccessibleComponent, PositionComponent>()
            .None<CollectHandlerComponent, BombReactionBlockComponent, ObstacleCollectBlockComponent>());
        items = Find(Match.All<FieldItemComponent, AccessibleComponent, PositionComponent>()
            .None<CollectHandlerComponent, ItemMovingComponent, BombReactionBlockComponent>());
        carpetBlockers = Find<CarpetBlockerComponent, PositionComponent>();
        bolides = World.System<BolideSpawnSystem>();
        splitDamage = World.System<SplitDamageDisposeSystem>();
    }

    protected override void Update(float delta)
    {
        if (TakeTap() is not { } cell)
            return;
        var cover = On(topEffects, cell);
        var isHit = !cover.IsNull || !On(items, cell).IsNull;
        if (isHit)
            Launch(cell);
        // Whatever else lies on the cell is hit by the first of the four.
        World.Add(cover, Board.CollectDelays.WithShortDelay);
        End(isHit);
    }

    void Launch(Cell cell)
    {
        Sounds.Invoke(M3SoundEvent.CollectRocket);
        var source = splitDamage.IncrementSourceId();
        var hasCarpet = Board.Places.HasCarpet(cell) && On(carpetBlockers, cell).IsNull;
        foreach (var direction in Directions)
            bolides.Launch(cell, direction, source, hasCarpet, Board.Positions.GetCellCenterPosition(cell));
    }

    Entity On(Query things, Cell cell)
    {
        foreach (var thing in things)
            if (World.Get<PositionComponent>(thing).Position == cell)
                return thing;
        return Entity.Null;
    }
}
