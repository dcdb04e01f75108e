using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The level is played in several frames.
public struct MultipleFrameComponent;
/// The frame being played, from 0.
public record struct ActiveFrameComponent(int Id);

// The way to the next frame, one after the other on the active frame's entity.

/// Done, waiting for a calm board.
public struct DelayedTransferReadyComponent;
public struct TransferReadyComponent;
/// The camera moves.
public struct TransferProgressComponent;
/// The camera has arrived: mark what is in play.
public struct TransferCompleteComponent;

/// A place that also belongs to the next frame.
public struct EdgePlaceComponent;
/// A place from which items fall out of the frame.
public struct TopEdgePlaceComponent;

/// The frame holds no more of this goal's kind.
public struct FrameDoneComponent;
/// A vase on its way out of the frame.
public struct TransitingComponent;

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
