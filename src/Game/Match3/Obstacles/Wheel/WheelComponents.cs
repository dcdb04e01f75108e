namespace Cloudlift.Game.Match3;

public struct WheelPartComponent;
/// Places that vases prefer to be thrown to.
public struct WheelDropZoneComponent;
/// The vase on top is ready and must be thrown. Meanwhile the wheel stands still, and no hit counts.
public struct WheelNeedDropComponent;
