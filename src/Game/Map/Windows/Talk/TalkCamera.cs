using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Windows.Talk;

/// Shows what people talk about where none of them stands before it: between their faces, or above them.
public sealed class TalkCamera : Component
{
    /// A thing fills at most this share of its room; what is small comes so near.
    const float Filled = 0.8f, Nearest = 2.5f, Farthest = 3.4f;

    [Inject] readonly ObjectsController objectsController = null!;
    [Inject] readonly CameraController cameraController = null!;
    [Inject] readonly CameraNavigation navigation = null!;
    [Inject] readonly ZoomController zoomController = null!;
    [Inject] readonly IActionContainer queue = null!;

    bool hasShown;

    /// The number of the thing in the tables. Room: the free part of the window, as shares of it. None when there is nothing to see.
    public CameraMove? Show(int thing, Rect room)
    {
        if (objectsController.Each().FirstOrDefault(other => other.LibId == thing) is not { IsGone: false } found || !found.CloudsOpened && found.State.EnableCloudPiercing != true)
            return null;
        var seen = found.Object.GetBelow<TouchShape>()?.Bounds ?? Rect.Around(found.NavigationPivot, new(1));
        var view = Camera.Main(Stage)!;
        hasShown = true;
        var zoom = Math.Max(seen.Height / room.Height, seen.Width / (room.Width * view.Aspect)) / Filled / 2;
        zoom = Math.Clamp(zoom, Nearest, Math.Max(Farthest, cameraController.Zoom));
        var place = seen.Centre - (room.Centre - new Vector2(0.5f)) * new Vector2(view.Aspect, 1) * (2 * zoom);
        var seconds = Math.Max(cameraController.GetMoveTime(place), 0.5f);
        zoomController.Zoom(zoom, seconds);
        return navigation.MoveCamera(place, seconds);
    }

    /// They part: the player has their own zoom again, once the story has nothing more to show.
    public void GiveBack()
    {
        if (hasShown)
            queue.AddVisualData(new UserZoomResetActionData { Creator = nameof(TalkCamera) }, instant: false);
        hasShown = false;
    }
}
