namespace Cloudlift.Game.Match3;

public struct RedItemComponent;
public struct GreenItemComponent;
public struct BlueItemComponent;
public struct YellowItemComponent;
public struct CyanItemComponent;
public struct VioletItemComponent;
/// A flower that is matched like a colour; it stands in for violet where flower beds grow.
public struct FlowerChipItemComponent;
