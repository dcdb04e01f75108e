using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public static class Frames
{
    /// A frame is being played, and not about to be left.
    public static readonly Match Playing = Match.All<ActiveFrameComponent>()
        .None<DelayedTransferReadyComponent, TransferReadyComponent, TransferProgressComponent, TransferCompleteComponent>();

    /// Open goals for which the frame still holds something.
    public static readonly Match GoalsHere = Match.All<GoalAmountComponent>().None<GoalMoveComponent, FrameDoneComponent, MissionGoalDone>();

    /// Nothing that is done in this frame matters any more: the next one comes as soon as the board rests.
    public static bool IsDone(Board board) => !board.World.Query<MultipleFrameComponent>().IsEmpty
        && (!board.World.Query(Playing).TrySingle(out var frame)
            || board.World.Query(GoalsHere).IsEmpty && board.Camera.HasFrame(board.World.Get<ActiveFrameComponent>(frame).Id + 1));
}
