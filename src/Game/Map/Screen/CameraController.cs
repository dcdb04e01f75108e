using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Screen;

/// The map's eye. The player pushes the map like a sheet of paper; two fingers or the wheel bring it nearer.
/// Zooms are half the height of the view in world units, and nothing beyond the map's edge is ever seen.
public sealed class CameraController : Component, ITouchHandler, IUpdated
{
    const float GlideDecay = 5.5f, SlowestGlide = 0.05f, WheelStep = 0.87f, WheelSpeed = 14;

    /// Seconds after which half of what the hand did is forgotten.
    const float HandMemory = 1 / 60f;

    /// Scenes are directed for windows of this shape.
    const float UsualAspect = 16 / 9f;

    /// Pixels that a finger may move while it only taps.
    const float Wobble = 20;

    [Inject] readonly ExplorationFieldController field = null!;
    [Inject(Optional = true)] readonly CloudTilemapController? clouds = null;
    [Inject] readonly ExplorationSettings settings = null!;
    [Inject] readonly MasterCameraController masterCameraController = null!;
    [Inject] readonly MasterTouchController touchController = null!;

    // min <= usualMax <= max; max goes beyond usualMax only while somebody pinches, and eases back.
    Camera view = null!;
    float min, max, usualMax, pinchMax;
    Vector2 screen, glide, wheelAt;

    /// What was to be seen last, and how near to it this view has room to look: a smaller one gets nearer.
    Vector2 lookedAt, fitted;

    float? wheelZoom;
    float pushed, beyond;
    bool isTouched, isDragging;
    Routine? easing;

    /// With the zoom that the player has chosen by hand.
    public event Action<float>? OnUserZoom;
    public event Action? OnCameraMoveEvent;

    /// The window has another shape, and with it the zoom other limits.
    public event Action? OnWindowChanged;

    /// The player can move it. Not before the level is there.
    public bool IsResponsive { get; set; }

    /// A finger has the map and pushes it.
    public bool IsPushed => isDragging && pushed > Wobble;

    public float Zoom => view.Size;

    /// Of those that the player can choose.
    public float FarthestZoom => usualMax;

    /// The nearest to it that this window has room for.
    public float Fit(float zoom) => Math.Clamp(zoom, min, usualMax);

    /// Width of the window by its height.
    public float Aspect => view.Aspect;

    /// A narrower window than usual sees as much from left to right.
    public float FitWidth(float zoom) => zoom * Math.Max(1, UsualAspect / Aspect);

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
        pinchMax = Math.Min(box.Height, box.Width / view.Aspect) / 2;
        max = usualMax = Math.Min(Math.Max(ZoomSettings.Max, WantedZoom ?? 0), pinchMax);
        min = Math.Min(Math.Min(ZoomSettings.Min, WantedZoom ?? ZoomSettings.Min), usualMax);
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
        LookThere();
    }

    /// What a scene wants seen. Nobody remembers its zoom. Beyond: so many units around the map may be seen, too.
    public void Look(Vector2 position, float zoom, float beyond = 0)
    {
        Object.Position = new(position, Object.Position.Z);
        this.beyond = beyond;
        ZoomCamera(zoom);
        this.beyond = 0;
    }

    /// All that one would see then.
    public Rect ViewOf(Vector2 position, float zoom, float beyond = 0)
    {
        var size = new Vector2(Aspect, 1) * (2 * LargestView(zoom, beyond));
        return Rect.Around(Inside(position, size, beyond), size);
    }

    /// Seconds for a flight from here.
    public float GetMoveTime(Vector2 target) =>
        settings.Camera.MoveSettings.TimeFor(Vector2.Distance(target, CameraPosition), settings.Camera.MoveSettings.CameraSpeed);

    /// As near or far as the story wants it: the player's own limits don't count.
    public void ZoomCamera(float zoom)
    {
        easing?.Stop();
        max = usualMax;
        view.Size = LargestView(zoom, beyond);
        LookThere();
    }

    /// A puzzle that has the map needs more of it, or wants to see it nearer: the player's own zoom has to wait. None otherwise.
    public float? WantedZoom { get; private set; }

    public void SetMaxZoom(float zoom)
    {
        WantedZoom = zoom;
        InitController();
    }

    public void ResetMaxZoom()
    {
        WantedZoom = null;
        InitController();
    }

    // ---- Life

    protected override void Created()
    {
        view = Get<Camera>()!;
        touchController.AddHandler(this, TouchHandler.Camera);
        touchController.OnStopped += LetGo;
    }

    protected override void Started()
    {
        screen = view.TargetSize;
        InitController();
        view.Size = Math.Clamp(Zoom, min, max);
        InitialZoom = Zoom;
        LookThere();
    }

    void IUpdated.Update()
    {
        if (view.TargetSize != screen)
        {
            screen = view.TargetSize;
            InitController();
            OnWindowChanged?.Invoke();
        }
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

    /// A quick hand moves on until it lets go; where nobody has seen it move in this last frame, the map goes on by itself.
    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches)
    {
        if (IsResponsive && isDragging && touches is [var last])
            if (last.MoveDistance != default)
                Drag(last);
            else
                Glide();
        LetGo();
    }

    void LetGo()
    {
        if (!isTouched)
            return;
        isTouched = isDragging = false;
        if (max > usualMax)
            easing = Run(Ease());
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
        var way = touch.MoveDistance * view.ViewSize / view.PixelRect.Size;
        // What the hand did last counts as much as all before: one odd frame at the end makes no leap, however short it is.
        if (Time.UnscaledDelta > 0)
            glide = Vector2.Lerp(glide, -way / Time.UnscaledDelta, 1 - MathF.Pow(0.5f, Time.UnscaledDelta / HandMemory));
        Push(-way);
        CorrectPosition();
    }

    void Pinch(TouchData one, TouchData other)
    {
        max = Math.Min(Math.Max(usualMax, ZoomSettings.MaxPinchZoom), pinchMax);
        var before = Vector2.Distance(one.MousePosition - one.MoveDistance, other.MousePosition - other.MoveDistance);
        var now = Vector2.Distance(one.MousePosition, other.MousePosition);
        // What somebody has shown them from nearer than they may go themselves doesn't leap away.
        view.Size = Math.Clamp(Zoom + (before - now) * ZoomSettings.ZoomSpeed, Math.Min(min, Zoom), max);
        glide = default;
        ChooseZoom();
    }

    void Glide()
    {
        if (glide == default || Time.UnscaledDelta == 0)
            return;
        var before = CameraPosition;
        Push(glide * Time.UnscaledDelta);
        CorrectPosition();
        // Where clouds or the map's edge have held it up it doesn't press on: it would get past them with a leap.
        glide = (CameraPosition - before) / Time.UnscaledDelta * MathF.Exp(-GlideDecay * Time.UnscaledDelta);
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
        var pinned = view.ScreenToWorld(wheelAt);
        var isThere = Math.Abs(goal - Zoom) < 0.003f;
        view.Size = isThere ? goal : goal + (Zoom - goal) * MathF.Exp(-WheelSpeed * Time.UnscaledDelta);
        Object.Position += new Vector3(pinned - view.ScreenToWorld(wheelAt), 0);
        if (isThere)
            wheelZoom = null;
        ChooseZoom();
    }

    /// What the player has before them is what they want to see.
    void ChooseZoom()
    {
        CorrectPosition();
        lookedAt = fitted = CameraPosition;
        OnUserZoom?.Invoke(Zoom);
    }

    // ---- Limits

    /// The player's hand gets a little way into the clouds, and along their rim. From where the story or the wheel has led the camera
    /// it gets back, but no deeper into the white.
    void Push(Vector2 way)
    {
        var (from, reach) = (CameraPosition, CellsToOpenGround(CameraPosition));
        foreach (var part in (ReadOnlySpan<Vector2>)[way, way with { Y = 0 }, way with { X = 0 }])
            if (Inside(from + part) is var to && CellsToOpenGround(to) <= reach)
            {
                Object.Position = new(to, Object.Position.Z);
                return;
            }
    }

    /// What is as near as the player's hand may get counts as equally near.
    int CellsToOpenGround(Vector2 place)
    {
        const int Near = 2;
        var (middle, box) = (ExplorationTilePosition.WorldToCell(place), field.BoundingBox);
        var farthest = Math.Max(box.Width, box.Height);
        for (var away = 0; away < farthest; away++)
            for (var y = -away; y <= away; y++)
                for (var x = -away; x <= away; x += Math.Abs(y) == away ? 1 : 2 * away)
                    if (new MapCell(middle.X + x, middle.Y + y) is var cell && box.Contains(cell) && clouds?.IsCovered(cell) != true)
                        return Math.Max(away, Near);
        return farthest;
    }

    float LargestView(float zoom, float beyond) => beyond > 0 ? zoom : Math.Min(zoom, Math.Max(pinchMax, min));

    /// In a window that is tall or wide for a while, and in a scene's wide view, an island's edge can't be in the middle: it comes back with the room.
    void LookThere()
    {
        if (CameraPosition != fitted)
            lookedAt = CameraPosition;
        Object.Position = new(lookedAt, Object.Position.Z);
        CorrectPosition();
        fitted = CameraPosition;
    }

    void CorrectPosition()
    {
        if (!float.IsFinite(Object.Position.X) || !float.IsFinite(Object.Position.Y))
            Object.Position = new(0, 0, Object.Position.Z);
        Object.Position = new(Inside(CameraPosition), Object.Position.Z);
        OnCameraMoveEvent?.Invoke();
    }

    /// The nearest place from which nothing is seen that lies beyond the map's edge.
    Vector2 Inside(Vector2 place) => Inside(place, view.ViewSize, beyond);

    Vector2 Inside(Vector2 place, Vector2 size, float beyond)
    {
        var (seen, box) = (Rect.Around(place, size), field.MapBackgroundBox);
        return box == default ? place
            : place + new Vector2(Back(seen.X, seen.Right, box.X - beyond, box.Right + beyond), Back(seen.Y, seen.Top, box.Y - beyond, box.Top + beyond));
    }

    /// How far the view has to go back. A view that is too large ends with the map's upper end.
    static float Back(float low, float high, float from, float to) => high > to ? to - high : low < from ? Math.Min(from - low, to - high) : 0;

    /// What a pinch has shown beyond the usual limit shrinks back.
    IEnumerator<Wait> Ease()
    {
        var (from, change, passed) = (max, usualMax - max, 0f);
        var duration = settings.Camera.MoveSettings.TimeFor(change, ZoomSettings.ZoomSpeed);
        while ((passed += Time.Delta) < duration)
        {
            max = from + ZoomSettings.CameraZoomFixCurve.Evaluate(passed / duration) * change;
            view.Size = Math.Min(Zoom, max);
            LookThere();
            yield return Wait.Frame;
        }
        max = usualMax;
        view.Size = Math.Min(Zoom, max);
        LookThere();
    }
}
