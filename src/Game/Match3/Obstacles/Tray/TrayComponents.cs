using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// One of the four cells of a tray.
public struct TrayPartComponent;
/// The tray a part belongs to, and the colour it stands for.
public record struct DoubleItemPartComponent(Entity RootEntity, VisualTags Tag);
/// The colours a tray still needs: red 1, green 2, blue 4, yellow 8, cyan 16, violet 32.
public record struct DoubleItemCoreComponent(int Colours);
/// This hit has taken the one berry it may take.
public struct SplitTrayProcessedComponent;
