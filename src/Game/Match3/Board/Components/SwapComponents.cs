using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public enum SwipePhase { Started, TargetReached, MovingBack }

/// On both items of a swap, or on the one that moves into an empty cell.
/// SwipeId is shared by the two; Pair is null when there is no other item. IsMoving is false on the second of two bombs.
public record struct SwipeToComponent(int SwipeId, Cell StartPosition, Cell TargetPosition,
    bool IsMain, bool IsMoving, Entity First, Entity Pair, SwipePhase Phase);

public enum AnimationCallbacks { None, SwipeTargetEnter, SwipeCompleted, SwipeTargetExit }

/// The swap's picture reports how far it is: one entity a report, seen by every system of the next update.
public record struct M3VisualCallbackComponent(AnimationCallbacks Value, Entity Main, Entity Secondary);
