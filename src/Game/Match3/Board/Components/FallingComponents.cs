using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A larger value is a stronger link.
public enum DirectionType { None, Temp, Diagonal, Straight }

/// The neighbours of a place or emitter as its gravity sees them; Up is empty when nothing falls into it from above.
/// A way that things may not take, see FallWays, leads to the place itself.
public struct MappingBaseComponent
{
    public Cell? Up;
    public Cell Down, Diag1, Diag2;
}
/// Where the next item of an empty place comes from.
public record struct MappingMoveComponent(Cell Source, DirectionType Type);
/// On a place: the item that fell out of it last.
public record struct LastFallenComponent(Entity Item);

/// Nothing falls into this place, or out of it.
public struct MappingBlockerComponent;
