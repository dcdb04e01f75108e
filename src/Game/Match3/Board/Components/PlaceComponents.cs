using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The cell an entity belongs to. A falling item belongs to its target from the first frame.
public record struct PositionComponent(Cell Position);

/// Where an entity is drawn, in world units.
public record struct WorldPositionComponent(Vector3 Value)
{
    public readonly Vector2 InPlane => new(Value.X, Value.Y);
}
public record struct WorldScaleComponent(float Value);
/// Destroyed together with their owner, in this order.
public record struct ChildrenComponent(List<Entity> Value);

/// One place of the board: a cell on which items can stand.
public struct FieldPlaceComponent;
/// No item stands on the place, and none is on its way to it.
public struct FieldPlaceEmptyComponent;

/// The step in which items fall from this cell; down unless the level says otherwise.
public record struct GravityComponent(Cell Direction);

/// In play: in a level of several frames only what belongs to the active one. Nothing without it can be touched or matched.
public struct AccessibleComponent;

/// The part of the world that the screen shows.
public record struct ScreenRectInfo(Vector2 ScreenToWorldMax, Vector2 ScreenToWorldMin);
