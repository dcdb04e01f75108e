/*
 * Looks for a neighbouring pair of a colour bomb and something it can be swapped with, and marks
 * one such pair as the hint. The base class calls Search while nothing is active, no hint counts
 * down and no lack of moves is noted. FindPairs fills the shared lists anew, then one pair is
 * drawn at random. Without pairs the board is marked as having no move, which is what
 * ReshuffleSystem waits for.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The last hope: a colour bomb beside something it can be swapped with. Without one the board has no move.
public sealed class RainbowMoveSearch : MoveSearchSystem
{
    static readonly Cell[] Neighbours = [Cell.Right, Cell.Down, Cell.Left, Cell.Up];

    readonly List<(Cell Bomb, Cell Partner)> pairs = [];
    readonly HashSet<Cell> partners = [];
    Query rainbows = null!, simpleItems = null!, allRainbows = null!, items = null!;

    protected override void Created()
    {
        base.Created();
        rainbows = Find(Match.All<RainbowBombComponent, ItemMovableComponent, PositionComponent, FieldItemComponent, AccessibleComponent>()
            .None<ItemMovingComponent, HintBlockComponent>());
        simpleItems = Find(Match.All<SimpleItemComponent, PositionComponent, ItemMatchingComponent, ItemMovableComponent, FieldItemComponent>()
            .None<HintBlockComponent, CollectHandlerComponent, ItemSimpleMovingComponent>());
        // Wider than rainbows: a bomb that is moving or not accessible cannot begin a pair, but
        // may still be the partner in one.
        allRainbows = Find(Match.All<RainbowBombComponent, PositionComponent, ItemMovableComponent, FieldItemComponent>().None<HintBlockComponent>());
        items = Find(Match.All<FieldItemComponent, PositionComponent>().None<HintBlockComponent>());
    }

    protected override void Search()
    {
        if (IsTutorial)
        {
            // Its marks hold no move: the next search looks at the whole board.
            DiscardTutorialHelper.DiscardHint(World);
            return;
        }
        FindPairs();
        if (pairs.Count == 0)
        {
            World.Create(new HasNoMoveComponent());
            return;
        }
        var (bomb, partner) = pairs[Board.Random.Next(pairs.Count)];
        foreach (var item in items)
            if (World.Get<PositionComponent>(item).Position is var cell && (cell == bomb || cell == partner))
                Hint(item);
    }

    void FindPairs()
    {
        pairs.Clear();
        if (rainbows.IsEmpty)
            return;
        FindCells(simpleItems, partners);
        // Two bombs side by side are a move too. At (2,3) and (3,3) each finds the other, so the
        // same two cells may be listed twice.
        foreach (var item in allRainbows)
            partners.Add(World.Get<PositionComponent>(item).Position);
        foreach (var rainbow in rainbows)
            if (FindNeighbour(World.Get<PositionComponent>(rainbow).Position) is { } pair)
                pairs.Add(pair);
    }

    (Cell, Cell)? FindNeighbour(Cell bomb)
    {
        // The first match wins, so a bomb adds at most one pair, however many partners surround
        // it.
        foreach (var step in Neighbours)
            if (partners.Contains(bomb + step))
                return (bomb, bomb + step);
        return null;
    }
}
