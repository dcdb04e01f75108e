using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing;

public static class ScreenSpaceHelper
{
    /// How far a thing at this place is from leaving the scene's view, in world units; negative once it has left it.
    /// The bounds are around its own origin.
    public static float GetOffsetFromScreenBorder(this Stage stage, in Rect bounds, Vector2 position)
    {
        var camera = Camera.Main(stage) ?? throw new InvalidOperationException("ScreenSpaceHelper: main camera null!");
        var half = camera.ViewSize / 2;
        var local = camera.Object.ToLocal(position);
        var up = local - bounds.Centre;
        return Math.Min(
            Math.Min(half.Y - up.Y, half.Y + up.Y + bounds.Height),
            Math.Min(half.X + up.X + bounds.Width, half.X - up.X));
    }
}
