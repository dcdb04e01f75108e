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
