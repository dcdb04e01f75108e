using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Gallery;

/// Plays a level by itself, to see how things move: always the longest line there is.
sealed class SelfPlayer : Component, IUpdated
{
    [Inject] readonly Board board = null!;
    float calm;

    public void Update()
    {
        calm = board.World.Query<IdleComponent>().IsEmpty ? 0 : calm + Time.Delta;
        if (calm < 0.5f)
            return;
        calm = 0;
        var best = (Score: 2, Cell: Cell.Zero, Step: Cell.Zero);
        foreach (var tile in board.Matrix.Tiles)
            foreach (var step in new[] { Cell.Right, Cell.Up, Cell.Left, Cell.Down })
                if (new Cell(tile.Pos2IntX, tile.Pos2IntY) is var cell && LineUp(cell, step) is var score && score > best.Score)
                    best = (score, cell, step);
        if (best.Step != Cell.Zero)
            board.World.System<InputProcessSystem>().AddSwipe(best.Cell, best.Step);
    }

    /// The longest line of a piece's colour after it moves one step.
    int LineUp(Cell cell, Cell step)
    {
        var (colour, to, side) = (ColourAt(cell), cell + step, new Cell(step.Y, step.X));
        if (colour == 0 || ColourAt(to) == 0 || ColourAt(to) == colour)
            return 0;
        int Count(Cell way)
        {
            var count = 0;
            while (ColourAt(to + way * (count + 1)) == colour && to + way * (count + 1) != cell)
                count++;
            return count;
        }
        return 1 + Math.Max(Count(step), Count(side) + Count(-side));
    }

    int ColourAt(Cell cell)
    {
        foreach (var item in board.World.Query<SimpleItemComponent, FieldItemComponent, PositionComponent>())
            if (board.World.Get<PositionComponent>(item).Position == cell)
                return board.World.Get<SimpleItemComponent>(item).TagInt;
        return 0;
    }
}
