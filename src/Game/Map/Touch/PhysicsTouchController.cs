using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Touch;

/// Taps on things. Where several lie one over the other, what quests may ask for comes first.
/// The first tap may move the camera: a second one at the same place of the window soon after means the same thing, whatever slid under it.
public sealed class PhysicsTouchController : Component, ITouchHandler
{
    static readonly MapItemType[] touchPriority = [MapItemType.QuestItem, MapItemType.QuestDecorItem, MapItemType.SimpleItem];

    const float SameSeconds = 1.2f, SamePixels = 40;

    [Inject] readonly MasterTouchController touchController = null!;

    readonly List<TouchShape> hitResults = [];
    Tap currentTouch, lastTap;
    MapObjectController? touched, lastTapped;

    protected override void Started() => touchController.AddHandler(this, TouchHandler.Physics);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches)
    {
        touched = touches is [var touch] ? FindObject(touch.MousePosition) : null;
        if (touched != lastTapped)
            lastTapped = null;
        if (touched is null)
            return false;
        currentTouch = Tap.Begin(Time, touches[0].MousePosition);
        return true;
    }

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) => currentTouch = currentTouch.With(touches);

    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches)
    {
        lastTapped = null;
        if (touched is not { IsGone: false } || !currentTouch.IsStill(touches, Time))
            return;
        (lastTap, lastTapped) = (currentTouch, touched);
        touched.Tap();
    }

    MapObjectController? FindObject(Vector2 pixel)
    {
        if (lastTapped is { IsGone: false } && Time.Now - lastTap.TouchTime < SameSeconds && Vector2.Distance(pixel, lastTap.StartPosition) < SamePixels)
            return lastTapped;
        if (Camera.Main(Stage) is not { } camera)
            return null;
        Stage.TouchShapesAt(camera.ScreenToWorld(pixel), hitResults);
        return hitResults.Select(shape => shape.Object.GetAbove<MapObjectController>()).OfType<MapObjectController>()
            .MinBy(mapObject => Array.IndexOf(touchPriority, mapObject.Type)); // of equal ones the nearest, which comes first
    }
}
