using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Screen;

/// The map's eye. The player pushes the map like a sheet of paper; two fingers or the wheel bring it nearer.
/// Zooms are half the height of the view in world units, and nothing beyond the map's edge is ever seen.
public sealed class CameraController : Component, ITouchHandler, IUpdated
{
    const float GlideDecay = 5.5f, SlowestGlide = 0.05f, WheelStep = 0.87f, WheelSpeed = 14, SmallestSize = 0.1f;

    /// Pixels that a finger may move while it only taps.
    const float Wobble = 20;

    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly ExplorationSettings settings = null!;
    [Inject] readonly MasterCameraController masterCameraController = null!;
    [Inject] readonly MasterTouchController touchController = null!;

    // min <= usualMax <= max; max goes beyond usualMax only while somebody pinches, and eases back.
    float min, max, usualMax, pinchMax;
    float? storedMaxZoom;
    Vector2 screen, glide, wheelAt;
    float? wheelZoom;
    float pushed, fitted, unfitted;
    bool isTouched, isDragging;
    Routine? easing;

    /// With the zoom, whenever it may have changed; the second only when the player did it by hand.
    public event Action<float>? OnZoomChanged, OnUserZoom;
    public event Action? OnCameraMoveEvent;

    public Camera MainCamera { get; private set; } = null!;

    /// The player can move it. Not before the level is there, nor during puzzles.
    public bool IsResponsive { get; set; }

    /// A finger has the map and pushes it.
    public bool IsPushed => isDragging && pushed > Wobble;

    public float Zoom => MainCamera.Size;

    /// As it was when the level was shown.
    public float InitialZoom { get; private set; }

    public Vector2 CameraPosition => new(Object.Position.X, Object.Position.Y);

    CameraZoomSettings ZoomSettings => settings.Camera.ZoomSettings;

    // ---- For the rest of the map

    /// Finds the limits of the zoom for this level and this window.
    public void InitController()
    {
        var box = field.MapBackgroundBox;
        if (box == default)
            return;
        screen = MainCamera.TargetSize;
        pinchMax = Math.Min(box.Height, box.Width / MainCamera.Aspect) / 2;
        max = usualMax = Math.Min(ZoomSettings.Max, pinchMax);
        min = Math.Min(ZoomSettings.Min, usualMax);
    }

    /// Against the way that a finger goes.
    public void MoveCamera(Vector2 distance)
    {
        if (IsResponsive)
            JumpToPosition(CameraPosition - distance);
    }

    public void JumpToPosition(Vector2 position)
    {
        Object.Position = new(position, Object.Position.Z);
        CorrectPosition();
    }

    /// Seconds for a flight from here.
    public float GetMoveTime(Vector2 target) =>
        settings.Camera.MoveSettings.TimeFor(Vector2.Distance(target, CameraPosition), settings.Camera.MoveSettings.CameraSpeed);

    /// Unclamped steps are those of a scripted zoom: nobody remembers them.
    public void ZoomCamera(float zoom, bool clamp)
    {
        MainCamera.Size = Math.Min(zoom, Math.Max(pinchMax, min));
        max = Math.Max(max, Zoom);
        if (clamp)
            ClampZoom();
        CorrectPosition();
    }

    /// A puzzle or a scene may need more of the map. Until ResetMaxZoom.
    public void SetMaxZoom(float zoom)
    {
        if (storedMaxZoom is null && zoom > usualMax)
            (storedMaxZoom, usualMax) = (usualMax, Math.Min(zoom, pinchMax));
    }

    public void ResetMaxZoom(float? targetZoom = null)
    {
        if (storedMaxZoom < usualMax)
            (usualMax, storedMaxZoom) = (storedMaxZoom.Value, null);
        FixMaxZoom(targetZoom ?? usualMax);
    }

    // ---- Life

    protected override void Created()
    {
        MainCamera = Get<Camera>()!;
        touchController.AddHandler(this, TouchHandler.Camera);
        touchController.OnStopped += LetGo;
    }

    protected override void Started()
    {
        InitController();
        ClampZoom();
        InitialZoom = Zoom;
        CorrectPosition();
    }

    void IUpdated.Update()
    {
        if (MainCamera.TargetSize != screen)
            FitIntoWindow();
        var owner = masterCameraController.CurrentHandlerType;
        if (IsResponsive && owner == CameraHandlerType.None)
            Glide();
        else if (!isDragging)
            glide = default;
        if (IsResponsive && owner is (CameraHandlerType.None or CameraHandlerType.Navigate))
            Wheel();
        else
            wheelZoom = null;
    }

    // ---- The player's hand

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches)
    {
        (isTouched, glide, wheelZoom, pushed) = (true, default, null, 0);
        isDragging = masterCameraController.AddHandler(CameraHandlerType.TouchCamera);
        easing?.Stop();
        return false;
    }

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches)
    {
        if (!IsResponsive || !isTouched)
            return;
        if (touches.Count == 2)
            Pinch(touches[0], touches[1]);
        else if (isDragging)
            Drag(touches[0]);
    }

    /// A quick hand moves on until it lets go.
    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches)
    {
        if (IsResponsive && isDragging && touches is [var last] && last.MoveDistance != default)
            Drag(last);
        LetGo();
    }

    void LetGo()
    {
        if (!isTouched)
            return;
        isTouched = isDragging = false;
        FixMaxZoom(usualMax);
        masterCameraController.RemoveHandler(CameraHandlerType.TouchCamera);
    }

    void Drag(TouchData touch)
    {
        if (masterCameraController.CurrentHandlerType != CameraHandlerType.TouchCamera)
        {
            isDragging = false;
            return;
        }
        pushed += touch.MoveDistance.Length();
        var way = touch.MoveDistance * MainCamera.ViewSize / MainCamera.PixelRect.Size;
        // Half of what the hand did last, half of what it did before: one odd frame at the end makes no leap.
        if (Time.UnscaledDelta > 0)
            glide = Vector2.Lerp(glide, -way / Time.UnscaledDelta, 0.5f);
        Object.Position -= new Vector3(way, 0);
        ClampZoom();
        CorrectPosition();
    }

    void Pinch(TouchData one, TouchData other)
    {
        max = Math.Min(Math.Max(usualMax, ZoomSettings.MaxPinchZoom), pinchMax);
        var before = Vector2.Distance(one.MousePosition - one.MoveDistance, other.MousePosition - other.MoveDistance);
        var now = Vector2.Distance(one.MousePosition, other.MousePosition);
        MainCamera.Size = Math.Max(Zoom + (before - now) * ZoomSettings.ZoomSpeed, SmallestSize);
        glide = default;
        ClampZoom();
        CorrectPosition();
        OnUserZoom?.Invoke(Zoom);
    }

    void Glide()
    {
        if (glide == default)
            return;
        JumpToPosition(CameraPosition + glide * Time.UnscaledDelta);
        glide *= MathF.Exp(-GlideDecay * Time.UnscaledDelta);
        if (glide.Length() < SlowestGlide)
            glide = default;
    }

    /// What lies under the pointer stays there.
    void Wheel()
    {
        var steps = Stage.Input.Wheel;
        if (steps != 0 && touchController.IsHandlingTouches && (!UserInterface.Of(Stage).IsPointerOver || MapSign.IsAt(Stage, Stage.Input.Pointer)))
        {
            wheelZoom = Math.Clamp((wheelZoom ?? Zoom) * MathF.Pow(WheelStep, steps), min, usualMax);
            (wheelAt, glide) = (Stage.Input.Pointer, default);
        }
        if (wheelZoom is not { } goal)
            return;
        var pinned = MainCamera.ScreenToWorld(wheelAt);
        var isThere = Math.Abs(goal - Zoom) < 0.003f;
        MainCamera.Size = isThere ? goal : goal + (Zoom - goal) * MathF.Exp(-WheelSpeed * Time.UnscaledDelta);
        Object.Position += new Vector3(pinned - MainCamera.ScreenToWorld(wheelAt), 0);
        if (isThere)
            wheelZoom = null;
        ClampZoom();
        CorrectPosition();
        OnUserZoom?.Invoke(Zoom);
    }

    // ---- Limits

    /// A window of another shape may have no room for the zoom. It comes back with the room, and nobody has chosen another one.
    void FitIntoWindow()
    {
        var wanted = Zoom == fitted ? unfitted : Zoom;
        InitController();
        (unfitted, fitted) = (wanted, Math.Clamp(wanted, min, Math.Max(min, max)));
        MainCamera.Size = fitted;
        CorrectPosition();
    }

    void ClampZoom()
    {
        MainCamera.Size = Math.Clamp(Zoom, min, Math.Max(min, max));
        OnZoomChanged?.Invoke(Zoom);
    }

    void CorrectPosition()
    {
        if (!float.IsFinite(Object.Position.X) || !float.IsFinite(Object.Position.Y))
            Object.Position = new(0, 0, Object.Position.Z);
        var (view, box) = (MainCamera.WorldRect, field.MapBackgroundBox);
        if (box != default)
            Object.Position += new Vector3(Back(view.X, view.Right, box.X, box.Right), Back(view.Y, view.Top, box.Y, box.Top), 0);
        OnCameraMoveEvent?.Invoke();
    }

    /// How far the view has to go back. A view that is too large ends with the map's upper end.
    static float Back(float low, float high, float from, float to) => high > to ? to - high : low < from ? Math.Min(from - low, to - high) : 0;

    /// What a pinch has shown beyond the usual limit shrinks back.
    void FixMaxZoom(float target)
    {
        easing?.Stop();
        if (max > usualMax)
            easing = Run(Ease(target));
    }

    IEnumerator<Wait> Ease(float target)
    {
        var (from, change, passed) = (max, target - max, 0f);
        var duration = settings.Camera.MoveSettings.TimeFor(change, ZoomSettings.ZoomSpeed);
        while (max > usualMax)
        {
            passed += Time.Delta;
            max = from + (passed < duration ? ZoomSettings.CameraZoomFixCurve.Evaluate(passed / duration) : 1) * change;
            ClampZoom();
            CorrectPosition();
            yield return Wait.Frame;
        }
    }
}
