using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Input;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Touch;

/// Taps on things. Where several lie one over the other, what quests may ask for comes first.
public sealed class PhysicsTouchController : Component, ITouchHandler
{
    static readonly MapItemType[] touchPriority = [MapItemType.QuestItem, MapItemType.QuestDecorItem, MapItemType.SimpleItem];

    [Inject] readonly MasterTouchController touchController = null!;

    readonly List<TouchShape> hitResults = [];
    Tap? currentTouch;

    protected override void Started() => touchController.AddHandler(this, TouchHandler.Physics);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches)
    {
        currentTouch = touches is [var touch] && FindObject(touch.MousePosition) != null ? new(Time.Now, touch.MousePosition) : null;
        return currentTouch != null;
    }

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) { }

    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches)
    {
        if (currentTouch is { } tap && tap.IsStill(touches, Time.Now))
            FindObject(touches[0].MousePosition)?.Parts(part => part.OnClick());
    }

    MapObjectController? FindObject(Vector2 pixel)
    {
        if (Camera.Main(Stage) is not { } camera)
            return null;
        Stage.TouchShapesAt(camera.ScreenToWorld(pixel), hitResults);
        return hitResults.Select(shape => shape.Object.GetAbove<MapObjectController>()).OfType<MapObjectController>()
            .MinBy(mapObject => Array.IndexOf(touchPriority, mapObject.Type)); // of equal ones the nearest, which comes first
    }
}
