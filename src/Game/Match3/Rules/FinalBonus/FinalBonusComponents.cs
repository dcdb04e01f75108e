namespace Cloudlift.Game.Match3;

// The bombs of a won level fill the bar once more (FB) and earn stars.

/// The level's state: made when play begins.
public struct StateMachineComponent;
/// Beside it once the level is won.
public struct FinishStateComponent;

public struct FBPointSentComponent;
public struct FBEnergyComponent;
/// Asks for the counted energy to be set.
public record struct SetFinalEnergyComponent(float Energy);
