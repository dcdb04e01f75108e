/*
 * While no IdleComponent exists, strips the glows of their idle and active marks and puts them
 * back on their start cells. GravityHintMoveSystem shares GoHome for a glow that has reached the
 * end of its way.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes the glows home as soon as the board moves.
public sealed class GravityHintResetSystem : BoardSystem
{
    Query idle = null!, hints = null!;

    protected override void Created()
    {
        Require<GravityLevelComponent>();
        idle = Find<IdleComponent>();
        hints = Find<GravityHintComponent, GravityBolide>();
    }

    protected override void Update(float delta)
    {
        if (!idle.IsEmpty)
            return;
        foreach (var hint in hints)
        {
            World.Remove<GravityHintIdleComponent>(hint);
            World.Remove<GravityHintActiveComponent>(hint);
            GoHome(Board, hint);
        }
        // Repeated on every update without rest, so the three seconds before the next round count
        // from the end of the activity.
        World.Single<GravityHintDelayComponent>().Delay = 0;
    }

    internal static void GoHome(Board board, Entity hint)
    {
        var start = board.World.Get<GravityHintComponent>(hint).StartPosition;
        // Cell and glow go back together, because the next stretch is worked out from the cell.
        // ResetStatus also ends the flight, so no arrival is reported for it.
        board.World.Get<PositionComponent>(hint).Position = start;
        board.World.Get<GravityBolide>(hint).ResetStatus(board.Positions.GetCellCenterPosition(start, 0));
    }
}
