using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

public enum CanvasSpace
{
    /// Over the whole window, above all that cameras see. A unit of the world is a pixel there.
    Window,
    /// Fills the view of a camera and sorts with what that camera sees, so its parts have places in the world.
    Camera,
    /// Stands in the world like anything else, as large as its area says.
    World,
}

/// A layer of the interface. Below it everything has an area. It is at least 1920 x 1080 units large whatever the
/// window's shape, so what fits there fits everywhere; anchors use the room that is left at the sides.
/// One that needs less width says so with <see cref="LeastWidth"/>, and is easier to read in a high window.
///
/// Below another canvas it only gives its part a drawing order of its own, counted from the order of the one above.
public sealed class Canvas : Drawable
{
    public static readonly Vector2 Reference = new(1920, 1080);

    Area? area;
    UserInterface? all;
    Camera? camera;
    int seenTree = -1;
    bool settling;

    internal bool IsRestructured = true;

    public CanvasSpace Space { get; set; }

    /// For a canvas in a camera's view or in the world; the scene's main one unless another is set.
    public Camera? Camera
    {
        get => Space == CanvasSpace.Window ? null : camera is { IsAlive: true } ? camera : Camera.Main(Stage);
        set => camera = value;
    }

    /// It is never less wide than this, in units.
    public float LeastWidth { get; set; } = Reference.X;

    /// Whether the pointer finds anything here.
    public bool TakesPointer { get; set; } = true;

    public Area Area => area ??= Area.Of(Object);

    /// Nothing covers a part of the window here; a phone would have less.
    public Rect SafeArea => Area.Rect;

    /// Pixels for each unit of a canvas that fills a window of this size.
    public static float ScaleFor(Vector2 screen) => ScaleFor(screen, Reference.X);

    static float ScaleFor(Vector2 screen, float leastWidth) => Math.Max(0.01f, Math.Min(screen.X / leastWidth, screen.Y / Reference.Y));

    public Vector2 ToWorld(Vector2 pixel) => Root.Camera?.ScreenToWorld(pixel) ?? pixel;
    public Vector2 ToScreen(Vector2 world) => Root.Camera?.WorldToScreen(world) ?? world;

    // ---- Layout

    /// The canvas that lays this one out; itself, as a rule.
    internal Canvas Root => Object.Parent?.GetAbove<Canvas>()?.Root ?? this;

    /// Lays out what has changed. Reading a size or asking what is under the pointer does it, and so does drawing.
    public void Settle()
    {
        if (settling || !IsOn)
            return;
        if (Root is var root && root != this)
        {
            root.Settle();
            return;
        }
        settling = true;
        var size = FitView();
        if (IsRestructured || seenTree != Object.TreeVersion)
        {
            IsRestructured = false;
            Area.Collect(this, null);
            seenTree = Object.TreeVersion;
        }
        Area.Resize(size);
        settling = false;
    }

    Vector2 FitView()
    {
        if (Space == CanvasSpace.World)
            return Area.OwnSize;
        var screen = Camera?.PixelRect.Size ?? Stage.Input.ScreenSize;
        var scale = ScaleFor(screen, LeastWidth);
        var size = screen / scale;
        var (place, unit, turn) = Camera is { } view
            ? (view.ScreenToWorld(view.PixelRect.Centre), view.ViewSize.Y / size.Y, view.Object.WorldRotation)
            : (screen / 2, scale, 0);
        if (Object.Position.X != place.X || Object.Position.Y != place.Y)
            Object.Position = new(place, Object.Position.Z);
        if (Object.Scale != new Vector2(unit))
            Object.Scale = new(unit);
        if (Object.Rotation != turn)
            Object.Rotation = turn;
        return size;
    }

    // ---- Drawing

    protected internal override bool IsOverScreen => Root.Space == CanvasSpace.Window;
    protected internal override bool DrawsPartsBelow => true;
    protected override void PartJoined() => Root.IsRestructured = true;

    internal override (SortingLayer Layer, int Order) ShownAt => Object.Parent?.GetAbove<Canvas>()?.ShownAt is var (layer, order)
        ? (layer, order + SortingOrder)
        : (SortingLayer, SortingOrder);

    protected internal override void Draw(DrawList list)
    {
        Settle();
        // What is drawn may ask for sizes, or change something: the next layout is the next frame's.
        var root = Root;
        root.settling = true;
        Draw(list, Area, OpacityAbove(Object.Parent) * Opacity);
        root.settling = false;
    }

    void Draw(DrawList list, Area at, float opacity)
    {
        if (!at.IsOn)
            return;
        if (at.Group is { } group)
            opacity = group.Opacity * (group.IgnoresParents ? Opacity : opacity);
        if (opacity <= 0 && !at.HasGroupBelow)
            return;
        var outer = list.Clip;
        if (at.Mask is not null)
            list.ClipTo(at.WorldBounds);
        if (opacity > 0)
            DrawParts(list, at, opacity);
        foreach (var child in at.Below)
            if (child.OwnCanvas is null)
                Draw(list, child, opacity);
        if (at.Mask is not null)
            list.Unclip(outer);
    }

    static void DrawParts(DrawList list, Area at, float opacity)
    {
        foreach (var visual in at.Visuals)
            try { visual.Draw(list, opacity); }
            catch (Exception failure) { Log.Exception($"{visual}.{nameof(Draw)}", failure); }
        if (at.Drawables is not { Count: > 0 } drawables)
            return;
        list.Opacity = opacity;
        // One that asks for its place while it is drawn may have everything laid out anew.
        for (var i = 0; i < drawables.Count; i++)
            if (drawables[i].IsOn)
                drawables[i].DrawInto(list);
        list.Opacity = 1;
    }

    static float OpacityAbove(SceneObject? from)
    {
        var opacity = 1f;
        for (var o = from; o is not null; o = o.Parent)
            if (o.Get<Group>() is { IsOn: true } group)
            {
                opacity *= group.Opacity;
                if (group.IgnoresParents)
                    break;
            }
        return opacity;
    }

    // ---- Pointer

    internal bool IsAbove(Canvas other) =>
        IsOverScreen != other.IsOverScreen ? IsOverScreen
        : ShownAt is var (layer, order) && other.ShownAt is var (otherLayer, otherOrder) && layer != otherLayer ? layer.Place > otherLayer.Place
        : order != otherOrder ? order > otherOrder
        : Object.WorldPosition.Z is var depth && depth != other.Object.WorldPosition.Z ? depth < other.Object.WorldPosition.Z
        : Id > other.Id;

    /// The topmost visual of this canvas at this pixel.
    internal Visual? Hit(Vector2 pixel)
    {
        for (var canvas = this; canvas is not null; canvas = canvas.Object.Parent?.GetAbove<Canvas>())
            if (!canvas.TakesPointer)
                return null;
        Settle();
        return Hit(Area, ToWorld(pixel), ReachesBelow(Object.Parent));
    }

    Visual? Hit(Area at, Vector2 world, bool reached)
    {
        if (!at.IsOn || at.Mask is not null && !at.Contains(world))
            return null;
        if (at.Group is { } group)
            reached = group.TakesPointer && (reached || group.IgnoresParents);
        for (var i = at.Below.Count - 1; i >= 0; i--)
            if (at.Below[i].OwnCanvas is null && Hit(at.Below[i], world, reached) is { } found)
                return found;
        if (reached)
            for (var i = at.Visuals.Count - 1; i >= 0; i--)
                if (at.Visuals[i] is { TakesPointer: true, IsOn: true } visual && at.Contains(world))
                    return visual;
        return null;
    }

    static bool ReachesBelow(SceneObject? from)
    {
        for (var o = from; o is not null; o = o.Parent)
            if (o.Get<Group>() is { IsOn: true } group)
            {
                if (!group.TakesPointer)
                    return false;
                if (group.IgnoresParents)
                    return true;
            }
        return true;
    }

    // ---- Life

    protected override void TurnedOn()
    {
        IsRestructured = true;
        Area.Restructured();
        all = UserInterface.Of(Stage);
        all.Join(this);
    }

    protected override void TurnedOff()
    {
        Area.Restructured();
        all?.Leave(this);
    }
}
