using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

// ---- Where an item stands in its cell

/// The item that stands on its cell: the top piece of the cell's stack.
public struct FieldItemComponent;
/// Lies under everything, such as a fresco.
public struct FieldLowLevelItemComponent;
/// Lies between the place and the cell's item, such as a fresco's blocker.
public struct FieldMidLevelItemComponent;
/// A mid-level item that is hit by what is collected on its own cell.
public struct MidLevelDirectSimple;
/// Lies over a cell without being the cell's item: mist and foam.
public struct FieldTopEffectComponent;

/// The level of an item in its cell's stack, see <see cref="FieldHierarchy"/>; the highest one is on top.
public record struct ItemHierarchyComponent(int Value);
/// The number of the cell's stack.
public record struct ItemHierarchyGroupComponent(int Value);
/// The piece directly below in the same cell, which comes back when this one goes; null for the lowest.
public record struct LowLevelItemComponent(Entity Value);

// ---- Classes

/// A colour or a flower; the value is its <see cref="VisualTags"/>.
public record struct SimpleItemComponent(int TagInt);
/// A pearl or a vase.
public struct ComplexItemComponent;
/// Also on walls.
public struct ObstacleItemComponent;
/// Chain, ice and sand.
public struct EffectItemComponent;
/// Any bomb, with its kind. The source id names its hits among all split damage, 0 for none.
public record struct BombTypeComponent(int SourceId, VisualTags Kind);

// ---- What may be done with it

/// It is seen on the board, so it takes a moment to leave it. What has no picture of its own is gone at once.
public struct SeenItemComponent;
public struct ItemCollectableComponent;
public struct ItemMatchingComponent;
public struct ItemMovableComponent;
public struct ItemSwipeableComponent;
/// A tap sets it off.
public struct ItemDoubleClickableComponent;
public struct AutoCollectComponent;
/// Held in place while its cell is locked.
public struct ItemBlockMoveComponent;

// ---- On the move

/// On its way to another cell, in whatever way.
public struct ItemMovingComponent;
/// Moves straight to a cell, in world units a second. Start is the place it has left, if it fell out of one.
public record struct ItemSimpleMovingComponent(Cell Target, float Speed = 0, Cell? Start = null);
/// Has come to rest, or changed: look for a match.
public struct ItemReadyForMatchingComponent;
/// Has just arrived, at this speed. Ahead is how far the last step would have led beyond the cell, in world units.
public record struct ItemAfterMoveComponent(float Speed, float Ahead = 0);
/// Has just arrived by a swap that found its outcome.
public struct ItemAfterSwipeComponent;

// ---- Layers

/// Hits left before the obstacle is gone.
public record struct LayerComponent(int Value);
/// A layer has been taken and the change is still to be answered; no further hit counts meanwhile.
public struct NeedItemChangeComponent;

// ---- Kind, source, place in the level

/// The kind as a value, on items that the factory made whole and on goals.
public record struct TagDataComponent(VisualTags VisualTag);
/// A kind to create: on the factory's one entity a kind, on drop rows, on cells that will turn into a bomb, on planes.
public record struct ItemSource(VisualTags VisualTag);

// ---- Block tags: who passes over the item or place that carries one

/// Swaps, taps, gloves.
public struct ControlBlockComponent;
/// Matching, and the choice of targets for foam, flowers and bonuses.
public struct MatchingBlockComponent;
public struct ReshuffleBlockComponent;
/// Hints and the search for moves.
public struct HintBlockComponent;
/// Foam, gift boxes and wheels.
public struct SpawnBlockComponent;
/// Carpet does not spread from or to it.
public struct CarpetBlockComponent;
/// Delayed collection, and direct damage to mid-level items.
public struct DelayedDamageBlockComponent;
/// The colour bomb.
public struct RainbowBlockComponent;
/// Area damage and the loss of layers.
public struct ObstacleCollectBlockComponent;
public struct BolideDestroyerBlockComponent;
/// Damage to walls.
public struct WallBlockComponent;
/// The double colour bomb.
public struct RainbowReactionBlockComponent;
/// Reserved by something that is on its way here: boosters, planes and delayed collection.
public struct BombReactionBlockComponent;
/// The placing of start boosters.
public struct BoosterBlockComponent;
/// Mist, which would otherwise set and clear the tags above: whoever adds this looks after them itself.
public struct RestoreBlockComponent;
/// Something is on its way to this item or place. Names the block tags that this has brought, see DeliverySystem.
public record struct FreezeFieldForBolideComponent(int AddedBlocks);
