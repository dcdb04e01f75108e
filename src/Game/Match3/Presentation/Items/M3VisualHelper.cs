using System.Numerics;

namespace Cloudlift.Game.Match3;

/// The depth of board views: smaller z is nearer to the player.
public static class M3VisualHelper
{
    public const float SortingOffSetX = -0.12f, SortingOffSetY = 0.1f;

    /// On the way and at rest: pieces cover those to their left and below them.
    public static Vector3 PositionSortingByZ(Vector3 position, float layer = 0) =>
        position with { Z = SortingOffSetX * position.X - SortingOffSetY * position.Y - layer };

    /// In a stack of layers, such as carpet under items: covered by what stands further down.
    public static Vector3 PositionSortingByZBack(Vector3 position, float layer) =>
        position with { Z = SortingOffSetY * position.Y + SortingOffSetX * position.X - layer };
}
