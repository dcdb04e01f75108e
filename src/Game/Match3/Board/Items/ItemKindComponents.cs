namespace Cloudlift.Game.Match3;

// What an item is. The table in ItemKinds.cs says everything else about each kind.
//
// More than items carry these: goals, drop rows, counters and the source entities of the factory do too.
// Ask for FieldItemComponent or PositionComponent as well when you mean items.

public struct RedItemComponent;
public struct GreenItemComponent;
public struct BlueItemComponent;
public struct YellowItemComponent;
public struct CyanItemComponent;
public struct VioletItemComponent;
/// A flower that is matched like a colour; it stands in for violet where flower beds grow.
public struct FlowerChipItemComponent;

/// The area bomb.
public struct Bomb5ItemComponent;
public struct VRocketComponent;
public struct HRocketComponent;
public struct PlaneComponent;
/// The colour bomb. Ids count from 1 in each level.
public record struct RainbowBombComponent(int Id);
/// Hits its own cell only, and has no picture.
public struct PointBombComponent;
/// Shows where a plane is going to land.
public struct PlaneMarkComponent;

/// Collected by itself once it lies free.
public struct CherryItemComponent;
/// The vase that falls until it leaves the board at a collector.
public struct DonutItemComponent;
public struct BoxItemComponent;
/// The layered obstacle that falls and can be swapped.
public struct CookieItemComponent;
public struct CupidItemComponent;
public struct BushItemComponent;
public struct GiftBoxComponent;
public struct LyreItemComponent;
public struct FlowerBedItemComponent;
public struct FoamItemComponent;
public struct WheelCoreComponent;
public struct TrayCoreComponent;

public struct ChainEffectComponent;
public struct IceEffectComponent;
public struct SandEffectComponent;
public struct MistTopEffectComponent;

public record struct FrescoItemComponent(int Id);
/// The blocker over the fresco with this id.
public record struct FrescoBlockerItemComponent(int FrescoBlockerId);
