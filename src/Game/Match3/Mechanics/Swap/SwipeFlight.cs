using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Carries the items of a swap to each other's cells and, unless the rules end it there, back again.
/// While it runs the main item carries it as a component.
public sealed class SwipeFlight : Flight
{
    // Between reaching the target and leaving it again, the rules have time to find a match.
    const float Reach = 0.12f, Leave = 0.16f, Home = 0.3f;
    // The rules look for one while the last bit of the way is still seen.
    const float Told = 0.09f;
    // However quick a swap is, they have at least so many steps for it.
    const int StepsThere = 3;

    readonly Board board;
    readonly Entity main, secondary;
    readonly Vector2 start, step;
    readonly bool pairMoves;
    readonly float speed;
    AnimationCallbacks told;
    int stepsSinceTold;

    internal SwipeFlight(Board board, Entity main, Entity secondary, Cell direction, bool pairMoves)
    {
        this.board = board;
        this.main = main;
        this.secondary = secondary;
        this.pairMoves = pairMoves;
        start = board.Positions.GetCellCenterPosition(board.World.Get<PositionComponent>(main).Position);
        step = new Vector2(direction.X, direction.Y) * board.Positions.CellSize;
        speed = board.Settings.GetParam(M3Setting.SwipeAnimationSpeed, 1);
        Duration = Home / speed;
    }

    /// How far the items are from their own cells to the other's: from 0 to 1 and back.
    public float Way
    {
        get
        {
            var time = Elapsed * speed;
            // Both ways begin at once and end softly: the first frame after the touch already shows it.
            if (time < Reach)
                return 1 - MathF.Pow(1 - time / Reach, 2);
            return MathF.Pow(Math.Clamp((Home - time) / (Home - Leave), 0, 1), 2);
        }
    }

    /// The rules have found the outcome: the views go to the cells of their items.
    public void EndSwipe()
    {
        IsOver = true;
        Settle(main);
        Settle(secondary);
    }

    protected override void Moved()
    {
        IsOver = !board.World.Exists(main) && !board.World.Exists(secondary);
        if (IsOver)
            return;
        MoveView(main, start + step * Way, isAbove: true);
        if (pairMoves)
            MoveView(secondary, start + step * (1 - Way), isAbove: false);
        Tell();
    }

    /// One at a time: the rules must see each of them.
    void Tell()
    {
        var (next, time) = told switch
        {
            AnimationCallbacks.None => (AnimationCallbacks.SwipeTargetEnter, Told),
            AnimationCallbacks.SwipeTargetEnter => (AnimationCallbacks.SwipeTargetExit, Leave),
            _ => (AnimationCallbacks.SwipeCompleted, Home),
        };
        stepsSinceTold++;
        if (Elapsed * speed < time || (next == AnimationCallbacks.SwipeTargetExit && stepsSinceTold < StepsThere))
            return;
        (told, stepsSinceTold) = (next, 0);
        IsOver = next == AnimationCallbacks.SwipeCompleted;
        board.World.Create(new M3VisualCallbackComponent(next, main, secondary));
    }

    void MoveView(Entity item, Vector2 position, bool isAbove)
    {
        board.Views[item].MoveTo(position, isAbove);
    }

    void Settle(Entity item)
    {
        var place = board.Positions.ClearPosition(board.World.GetOr(item, new WorldPositionComponent(new(start, 0))).Value);
        board.Views[item].MoveTo(new(place.X, place.Y));
    }
}

public static class SwipeFlights
{
    /// Secondary is null when the main item goes into an empty cell. Of two bombs only the main one moves.
    public static void CreateSwipe(this BoardFlights flights, Entity main, Entity secondary, Cell direction, bool pairMoves) =>
        flights.Board.World.Add(main, flights.Start(new SwipeFlight(flights.Board, main, secondary, direction, pairMoves)));
}
