using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The item belongs to a figure found in this update.
public struct IsFigureComponent;
/// The number of the item's figure; the first one of a level is 2.
public record struct FigureIndexComponent(int Value);
/// One entity a figure.
public record struct FigureInfoComponent(int Index);
/// The item of the figure that leaves the reward, and its cell; on the figure's entity and on its items.
public record struct FigureRootComponent(Entity FieldItem, Cell Value);

// Groups next to falling items of their colour wait a little, so that larger figures can form.

public record struct WaitingGroupComponent(int GroupIndex, float TimeStart);
/// Replaces the one above when the group has waited long enough.
public record struct ForceWaitingGroupMatchComponent(int GroupIndex);
public record struct ItemInWaitingGroupComponent(int GroupIndex);
