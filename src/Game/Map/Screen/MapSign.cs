using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Screen;

/// What hangs over a place of the map and goes with it: whoever pushes it pushes the map, and doesn't click it.
public abstract class MapSign : Component, IDragTarget
{
    [Inject(Optional = true)] readonly PopUpCanvasController? popUps = null;

    /// It is seen in this part of the window, in pixels.
    internal abstract bool Covers(Rect pixels);

    protected override void Created() => popUps?.Add(this);
    protected override void Destroyed() => popUps?.Remove(this);

    void IDragTarget.Dragged(Pointer pointer) { }
    void IDragTarget.DragEnded(Pointer pointer) { }

    /// The topmost part of the interface at this pixel belongs to one.
    public static bool IsAt(Stage stage, Vector2 pixel) => UserInterface.Of(stage).Hit(pixel)?.Object.GetAbove<MapSign>() != null;
}
