namespace Cloudlift.Game.Match3;

/// The number of the bush, on the bush and on its four feet.
public record struct BushIndexComponent(int Value);
public struct BushFootComponent;
/// The feet are being collected too.
public struct BushCollectedComponent;
/// Flowers leaving a bush one by one, from layer WasLevel down to TargetLevel.
public record struct FlowerFlyComponent(float RemainDelay, int WasLevel, int TargetLevel, int BushIndex, bool BushCollected);
