using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// The sides on which an area is as large as what it holds; its own size is then the least it has.
[Flags]
public enum Fit { None = 0, Width = 1, Height = 2, Both = 3 }

/// Something that knows how large it wants to be when it may be this wide.
public interface IMeasured { Vector2 Measure(float width); }

/// A rectangle of the interface. It hangs on its parent area by anchors, or stands where the parent's layout puts it.
/// The object's position is the area's pivot, so animations may move, turn and scale the object:
/// a move is kept as part of the offset.
public sealed class Area : Component
{
    internal readonly List<Area> Below = [];
    internal readonly List<Visual> Visuals = [];

    /// Particles, sprites: whatever else is seen here.
    internal List<Drawable>? Drawables;
    readonly List<IMeasured> measured = [];
    internal Layout? Layout;
    internal Group? Group;
    internal Mask? Mask;
    internal Canvas? OwnCanvas;

    /// Something below may be seen although this is not: a group that ignores those above.
    internal bool HasGroupBelow;

    Area? home;
    Canvas? canvas;

    Anchors anchors = Anchors.Center;
    Vector2 pivot = new(0.5f), offset, nudge;

    /// Its size beyond the part of the parent that the anchors span; all of it when they are one point.
    Vector2 growth;

    /// As laid out: the size, and where the object was put.
    Vector2 size, placed;
    Fit fit;
    float maxWidth = float.PositiveInfinity, grow;
    bool ignoresLayout, keepsPlace, dirty = true;

    /// What its parts last wanted, and for which width they were asked.
    bool contentIsKnown;
    float contentRoom;
    Vector2 content;

    public Area() { }
    public Area(float width, float height) => growth = size = new(width, height);

    /// Takes the whole parent, less this much on each side.
    public static Area Fill(float margin = 0) => new(-2 * margin, -2 * margin) { Anchors = Anchors.Fill };

    /// In a corner, at an edge or in the middle of its parent, so far from there.
    public static Area At(Anchors place, float x, float y, float width = 0, float height = 0) =>
        new(width, height) { Anchors = place, Pivot = place.Min, Offset = new(x, y) };

    public static Area Of(SceneObject o) => o.Get<Area>() ?? o.Add(new Area());

    // ---- What it asks for

    public Anchors Anchors { get => anchors; set { anchors = value; Changed(); } }

    /// The point of the area that its position means, and around which it turns and scales; (0, 0) is the lower left.
    public Vector2 Pivot { get => pivot; set { pivot = value; Changed(); } }

    /// From the anchor to the pivot.
    public Vector2 Offset
    {
        get { TakeOverMoves(); return offset; }
        set { TakeOverMoves(); offset = value; Changed(); }
    }

    /// From the lower anchors to the area's own lower left corner.
    public Vector2 OffsetMin
    {
        get => Offset - pivot * growth;
        set => SetOffsets(value, OffsetMax);
    }

    /// From the upper anchors to the area's own upper right corner.
    public Vector2 OffsetMax
    {
        get => Offset + (Vector2.One - pivot) * growth;
        set => SetOffsets(OffsetMin, value);
    }

    /// Away from where its anchors or layout put it, as a pressed button's face is.
    public Vector2 Nudge
    {
        get => nudge;
        set
        {
            if (nudge == value)
                return;
            var step = value - nudge;
            nudge = value;
            TakeOverMoves();
            placed += step;
            Object.Position += new Vector3(step, 0);
        }
    }

    /// Its present size. Setting it keeps the anchors.
    public Vector2 Size
    {
        get { Canvas?.Settle(); return size; }
        set
        {
            growth = value - (anchors.Max - anchors.Min) * ((home ?? Object?.Parent?.Get<Area>())?.Size ?? Vector2.Zero);
            if (canvas is null)
                size = value;
            Changed();
        }
    }

    public float Width { get => Size.X; set => Size = new(value, Size.Y); }
    public float Height { get => Size.Y; set => Size = new(Size.X, value); }

    public Fit Fit { get => fit; set { fit = value; Changed(); } }

    /// Where a fitting area stops growing and its text wraps.
    public float MaxWidth { get => maxWidth; set { maxWidth = value; Changed(); } }

    /// Its share of the room that a row or column has left.
    public float Grow { get => grow; set { grow = value; Changed(); } }

    /// Stays on its anchors, whatever layout its parent has.
    public bool IgnoresLayout { get => ignoresLayout; set { ignoresLayout = value; Changed(); } }

    // ---- Where it is

    /// The canvas whose layout it belongs to; none until it is part of one.
    public Canvas? Canvas => canvas ?? Object?.GetAbove<Canvas>()?.Root;

    /// In the object's own space, whose origin is the pivot.
    public Rect Rect => Rect.Between(-pivot * Size, (Vector2.One - pivot) * size);

    /// Lower left, upper left, upper right, lower right.
    public void WorldCorners(Span<Vector2> four)
    {
        var rect = Rect;
        four[0] = Object.ToWorld(rect.Min);
        four[1] = Object.ToWorld(new(rect.X, rect.Y + rect.Height));
        four[2] = Object.ToWorld(rect.Max);
        four[3] = Object.ToWorld(new(rect.X + rect.Width, rect.Y));
    }

    public Rect WorldBounds
    {
        get
        {
            Span<Vector2> corners = stackalloc Vector2[4];
            WorldCorners(corners);
            return Bounds(corners);
        }
    }

    /// In pixels of the window.
    public Rect ScreenBounds
    {
        get
        {
            Span<Vector2> corners = stackalloc Vector2[4];
            WorldCorners(corners);
            if (Canvas is { } canvas)
                foreach (ref var corner in corners)
                    corner = canvas.ToScreen(corner);
            return Bounds(corners);
        }
    }

    public bool Contains(Vector2 world)
    {
        var matrix = Object.WorldMatrix;
        return Matrix3x2.Invert(matrix, out var back) && Rect.Contains(Vector2.Transform(world, back));
    }

    public bool ContainsScreen(Vector2 pixel) => Contains(Canvas?.ToWorld(pixel) ?? pixel);

    /// From a pixel of the window to the object's own space.
    public Vector2 FromScreen(Vector2 pixel) => Object.ToLocal(Canvas?.ToWorld(pixel) ?? pixel);

    public Vector2 ToScreen(Vector2 local) => Canvas?.ToScreen(Object.ToWorld(local)) ?? Object.ToWorld(local);

    // ---- Groups above it

    /// False below a group that is switched off.
    public bool IsInteractable
    {
        get
        {
            for (var o = Object; o is not null; o = o.Parent)
                if (o.Get<Group>() is { IsOn: true } group)
                {
                    if (!group.Interactable)
                        return false;
                    if (group.IgnoresParents)
                        return true;
                }
            return true;
        }
    }

    // ---- Layout, driven by the canvas

    protected override void TurnedOn() => Restructured();
    protected override void TurnedOff() => Restructured();

    /// Something about the wanted size or place is different.
    internal void Changed()
    {
        for (var area = this; area is not null; area = area.home)
        {
            area.dirty = true;
            area.contentIsKnown = false;
        }
    }

    /// Parts came or went.
    internal void Restructured()
    {
        if (Canvas is { } root)
            root.IsRestructured = true;
    }

    internal Vector2 SizeNow => size;
    internal Rect RectNow => Rect.Between(-pivot * size, (Vector2.One - pivot) * size);
    internal bool IsLaidOut => IsOn && !ignoresLayout;
    internal Vector2 OwnSize => growth;

    /// Notes everything below, so that no frame has to search for it.
    internal void Collect(Canvas canvas, Area? parent)
    {
        this.canvas = canvas;
        if (home != parent)
        {
            // Moved over with its place in the world kept: the offset will follow from where it is now.
            keepsPlace = home is not null && Place != placed;
            home = parent;
        }
        dirty = true;
        contentIsKnown = false;
        Below.Clear();
        Visuals.Clear();
        measured.Clear();
        Drawables?.Clear();
        (Layout, Group, Mask, OwnCanvas, HasGroupBelow) = (null, null, null, null, false);
        for (var i = 0; i < Object.Components.Count; i++)
        {
            var component = Object.Components[i];
            if (!component.IsOn)
                continue;
            if (component is Visual visual) Visuals.Add(visual);
            if (component is IMeasured known) measured.Add(known);
            if (component is Layout layout) Layout = layout;
            if (component is Group group) Group = group;
            if (component is Mask mask) Mask = mask;
            if (component is Canvas own) OwnCanvas = own;
            else if (component is Drawable drawable) (Drawables ??= []).Add(drawable);
        }
        for (var i = 0; i < Object.Children.Count; i++)
            if (Object.Children[i] is { Active: true } child)
            {
                var area = Of(child);
                Below.Add(area);
                area.Collect(canvas, this);
                HasGroupBelow |= area.HasGroupBelow || area.Group is not null;
            }
    }

    /// The size it wants: "plain" is the one it has when it fits nothing.
    internal Vector2 Wanted(Vector2 plain, float room)
    {
        if (fit == Fit.None)
            return plain;
        var width = (fit & Fit.Width) != 0 ? Math.Min(room, maxWidth) : plain.X;
        if (!contentIsKnown || contentRoom != width)
        {
            content = Vector2.Zero;
            foreach (var part in measured)
                content = Vector2.Max(content, part.Measure(width));
            (contentRoom, contentIsKnown) = (width, true);
        }
        return new((fit & Fit.Width) != 0 ? Math.Max(plain.X, content.X) : plain.X,
            (fit & Fit.Height) != 0 ? Math.Max(plain.Y, content.Y) : plain.Y);
    }

    /// Takes its place by its anchors.
    internal void PlaceByAnchors()
    {
        if (keepsPlace)
        {
            keepsPlace = false;
            offset = Place - nudge - AnchorPoint(home!);
            placed = Place;
        }
        TakeOverMoves();
        var now = Wanted((anchors.Max - anchors.Min) * home!.size + growth, float.PositiveInfinity);
        MoveTo(AnchorPoint(home) + offset);
        Resize(now);
    }

    /// Takes the place that the parent's layout gives it, counted from the parent's lower left corner.
    internal void PlaceAt(Vector2 corner, Vector2 now)
    {
        MoveTo(corner + pivot * now - home!.pivot * home.size);
        Resize(now);
    }

    internal void Resize(Vector2 now)
    {
        if (!dirty && size == now)
            return;
        size = now;
        dirty = false;
        Layout?.Arrange(this);
        foreach (var area in Below)
            if (Layout is null || area.ignoresLayout)
                area.PlaceByAnchors();
    }

    Vector2 Place => Object is { } o ? new(o.Position.X, o.Position.Y) : placed;

    Vector2 AnchorPoint(Area parent) => (anchors.Min + (anchors.Max - anchors.Min) * pivot - parent.pivot) * parent.size;

    void MoveTo(Vector2 now)
    {
        placed = now + nudge;
        if (Place != placed)
            Object.Position = new(placed, Object.Position.Z);
    }

    /// Who moved the object since the last layout meant to change the offset.
    void TakeOverMoves()
    {
        var now = Place;
        if (now == placed || keepsPlace)
            return;
        offset += now - placed;
        placed = now;
    }

    void SetOffsets(Vector2 min, Vector2 max)
    {
        growth = max - min;
        offset = min + pivot * growth;
        if (canvas is null)
            size = growth;
        Changed();
    }

    static Rect Bounds(ReadOnlySpan<Vector2> corners)
    {
        var (min, max) = (corners[0], corners[0]);
        foreach (var corner in corners)
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
        return Rect.Between(min, max);
    }
}
