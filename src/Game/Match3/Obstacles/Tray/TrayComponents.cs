namespace Cloudlift.Game.Match3;

public struct TrayPartComponent;
/// The berries that are left: red 1, green 2, blue 4, yellow 8, cyan 16, violet 32.
public record struct DoubleItemCoreComponent(int Colours);
