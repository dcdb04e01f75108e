namespace Cloudlift.Game.Match3;

// A resting board is searched for a possible move: NeedMoveCheck asks for it, and the first search that finds one
// marks its items. What comes out is either HintCountdownComponent or HasNoMoveComponent.

/// A search for a possible move is wanted.
public struct NeedMoveCheck;
/// On each item of the move found; the direction on the item to swap, (0, 0) on its partners and on what is tapped.
public record struct HasMoveComponent(Cell SwipeDirection)
{
    public static readonly HasMoveComponent Match = new(Cell.Zero);
}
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
