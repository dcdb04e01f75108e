namespace Cloudlift.Game.Match3;

/// A search for a possible move is wanted.
public struct NeedMoveCheck;
/// The search is running.
public struct MoveSearchComponent;
/// On each item of the move found; the direction on the item to swap, (0, 0) on its partners and on what is tapped.
public record struct HasMoveComponent(Cell SwipeDirection);
/// The board has no move at all.
public struct HasNoMoveComponent;

/// Seconds of rest since the move was found.
public record struct HintCountdownComponent(float TimeUntilHint);
/// The item is showing the hint.
public struct HintShownComponent;

/// Named by the level's tutorial: only these are searched and hinted while any exists.
public struct TutorialHintComponent;
/// Drop all tutorial marks.
public struct HintDiscardComponent;
