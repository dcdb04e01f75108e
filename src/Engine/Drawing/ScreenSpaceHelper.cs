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
        return GetOffsetFromScreenBorder(Rect.Around(default, camera.ViewSize), bounds, camera.Object.ToLocal(position));
    }

    /// The same for a view that is known already.
    public static float GetOffsetFromScreenBorder(in Rect view, in Rect bounds, Vector2 position)
    {
        var low = position - bounds.Centre;
        var high = low + bounds.Size;
        return Math.Min(Math.Min(view.Top - low.Y, high.Y - view.Y), Math.Min(high.X - view.X, view.Right - low.X));
    }
}
