using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Carries the items of a swap to each other's cells and, unless the rules end it there, back again.
/// While it runs the main item carries it as a component.
public sealed class SwipeFlight : Flight
{
    // Between reaching the target and leaving it again, the rules have time to find a match.
    const float Reach = 0.15f, Leave = 0.25f, Home = 0.4f;
    // However long the frames are, they have at least so many updates for it.
    const int UpdatesThere = 3;

    readonly Board board;
    readonly Entity main, secondary;
    readonly Vector2 start, step;
    readonly bool pairMoves;
    readonly float speed;
    AnimationCallbacks told;
    int updatesSinceTold;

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
            var way = Math.Clamp(time < Reach ? time / Reach : (Home - time) / (Home - Leave), 0, 1);
            return way * way * (3 - 2 * way);
        }
    }

    /// The rules have found the outcome: the views snap to the cells of their items.
    public void EndSwipe()
    {
        IsOver = true;
        Snap(main);
        Snap(secondary);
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

    /// One step an update, however long the frame was: the rules must see each of them.
    void Tell()
    {
        var (next, time) = told switch
        {
            AnimationCallbacks.None => (AnimationCallbacks.SwipeTargetEnter, Reach),
            AnimationCallbacks.SwipeTargetEnter => (AnimationCallbacks.SwipeTargetExit, Leave),
            _ => (AnimationCallbacks.SwipeCompleted, Home),
        };
        updatesSinceTold++;
        if (Elapsed * speed < time || (next == AnimationCallbacks.SwipeTargetExit && updatesSinceTold < UpdatesThere))
            return;
        (told, updatesSinceTold) = (next, 0);
        IsOver = next == AnimationCallbacks.SwipeCompleted;
        board.World.Create(new M3VisualCallbackComponent(next, main, secondary));
    }

    void MoveView(Entity item, Vector2 position, bool isAbove)
    {
        board.Views[item].MoveTo(position, isAbove);
    }

    void Snap(Entity item)
    {
        board.Views[item].FixPosition(board.Positions.ClearPosition(board.World.GetOr(item, new WorldPositionComponent(new(start, 0))).Value));
    }
}
