namespace Cloudlift.Game.Match3;

// The booster in the player's hand: one entity with its kind and BoosterActive, made by BoosterEventBridge.

public struct BoosterMiniHammerComponent;
public struct BoosterHammerComponent;
public struct BoosterGlovesComponent;

public struct BoosterActiveComponent;
/// Frames before it takes taps, so that the tap on its button is not one.
public record struct BoosterDelayComponent(int Value);
