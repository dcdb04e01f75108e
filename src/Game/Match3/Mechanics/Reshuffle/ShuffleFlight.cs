using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Carries many items to new cells at once. They belong there from the start, and are ready for matching at the end.
public sealed class ShuffleFlight : Flight
{
    readonly Board board;
    readonly (Entity Item, Vector2 From, Vector2 To)[] ways;

    internal ShuffleFlight(Board board, Entity[] items, Cell[] cells)
    {
        this.board = board;
        Duration = 0.5f;
        ways = new (Entity, Vector2, Vector2)[items.Length];
        for (var i = 0; i < items.Length; i++)
        {
            var from = board.Positions.GetCellCenterPosition(board.World.Get<PositionComponent>(items[i]).Position);
            var to = board.Positions.GetCellCenterPosition(cells[i], 0);
            board.World.Get<PositionComponent>(items[i]).Position = cells[i];
            board.World.Add(items[i], new WorldPositionComponent(to));
            board.World.Add<ItemMovingComponent>(items[i]);
            ways[i] = (items[i], from, new(to.X, to.Y));
        }
    }

    protected override void Moved()
    {
        var way = Progress * Progress * (3 - 2 * Progress);
        IsOver = Progress >= 1;
        foreach (var (item, from, to) in ways)
        {
            if (!board.World.Exists(item))
                continue;
            board.Views[item].MoveTo(Vector2.Lerp(from, to, way));
            if (!IsOver)
                continue;
            board.World.Remove<ItemMovingComponent>(item);
            board.World.Add<ItemReadyForMatchingComponent>(item);
        }
    }
}

public static class ShuffleFlights
{
    /// Each item to the cell at the same place in the list.
    public static ShuffleFlight CreateShuffle(this BoardFlights flights, Entity[] items, Cell[] cells) =>
        flights.Start(new ShuffleFlight(flights.Board, items, cells));
}
