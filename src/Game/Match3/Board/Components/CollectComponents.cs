namespace Cloudlift.Game.Match3;

// An item leaves the board step by step, over several frames:
// CollectHandler (wait) -> ReadyToCollect -> CollectQueue (its picture goes) -> DestroyOnNextUpdate -> Destruction -> gone.

/// Asks for the item to be collected after this many seconds. The usual delays stand in Board.CollectDelays.
public record struct CollectHandlerComponent(float Delta);
public struct ReadyToCollectComponent;
public record struct CollectQueueComponent(float BeforeCollect);
public struct DestroyOnNextUpdateComponent;
public struct DestructionComponent;

/// Took a hit but stays: no other hit counts until the delay is over.
public record struct CollectCooldown(float Delay);

/// On a place: what lies there is collected when the time is up.
public record struct CollectDelayComponent(float Timer);
/// On a place that a rocket crosses, and on what it collects there.
public record struct CollectedByRocket(bool IsVertical);

/// A goal has counted the item.
public struct ItemCounted;
