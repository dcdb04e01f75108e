using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Interface;

public enum FillWay
{
    /// From the left.
    Horizontal,
    /// From the bottom.
    Vertical,
    /// Clockwise from the top.
    Radial,
}

/// A picture on an area. One with a border keeps its edges when it is stretched. Fits its own size when the area asks.
public sealed class Picture : Visual, IMeasured
{
    [Inject(Optional = true)] readonly Pictures? pictures = null;

    Sprite? sprite;
    string? name;

    public Picture() { }

    /// By its name among the game's pictures.
    public Picture(string name) => this.name = name;

    public string? Name
    {
        get => name;
        set
        {
            if (name == value)
                return;
            (name, sprite) = (value, null);
            WantsOtherSize();
        }
    }

    public Sprite? Sprite
    {
        get => sprite ??= name is null ? null : pictures?[name];
        set
        {
            (sprite, name) = (value, null);
            WantsOtherSize();
        }
    }

    /// What a load has brought; nothing when that is empty. The handle ends here.
    public void Show(Resource<Sprite> loaded)
    {
        Sprite = loaded;
        loaded.Dispose();
    }

    /// The part that is shown, from 0 to 1.
    public float FillAmount { get; set => field = Math.Clamp(value, 0, 1); } = 1;

    public FillWay FillWay { get; set; }

    /// Keeps the picture's proportions, in the middle of the area.
    public bool KeepsAspect { get; set; }

    /// How wide the edges of a stretched picture are, against its own size. 0 lets them grow with the height:
    /// a round end stays round.
    public float BorderScale { get; set; } = 1;

    /// How far it is drawn beyond its area on each side; for shadows and glows.
    public Edges Overhang { get; set; }

    /// The size the picture was drawn for.
    public Vector2 NativeSize => Sprite is { } shown ? new Vector2(shown.Rectangle.Width, shown.Rectangle.Height) * PixelSize : Vector2.Zero;

    Vector2 IMeasured.Measure(float width) => NativeSize;

    protected internal override void Draw(DrawList list, float opacity)
    {
        if (Sprite is not { } shown || FillAmount <= 0)
            return;
        var look = LookThrough(opacity);
        var place = Object.WorldMatrix;
        var rect = Area.RectNow;
        if (Overhang != default)
            rect = new(rect.X - Overhang.Left, rect.Y - Overhang.Bottom, rect.Width + Overhang.Size.X, rect.Height + Overhang.Size.Y);
        if (KeepsAspect)
            rect = Within(rect, shown.Size);
        list.Use(shown.Texture, Material, Own);
        if (FillAmount >= 1)
            list.Sprite(shown, place, rect, look, Material, Own, EdgeScale(shown, rect));
        else if (FillWay == FillWay.Radial)
            DrawSector(list, shown, place, rect, look);
        else
            DrawPart(list, shown, place, rect, look);
    }

    float EdgeScale(Sprite shown, in Rect rect) => BorderScale > 0 ? BorderScale * PixelSize : rect.Height / shown.Rectangle.Height;

    internal static Rect Within(in Rect room, Vector2 size) =>
        Rect.Around(room.Centre, size * Math.Min(room.Width / size.X, room.Height / size.Y));

    void DrawPart(DrawList list, Sprite shown, in Matrix3x2 place, Rect rect, in Look look)
    {
        var (share, upright) = (FillAmount, FillWay == FillWay.Vertical);
        rect = upright ? rect with { Height = rect.Height * share } : rect with { Width = rect.Width * share };
        var picture = shown.Picture;
        // One with a border keeps its round end; any other is cut off.
        if (!shown.Border.IsNone)
            list.Sprite(shown, place, rect, look, Material, Own, EdgeScale(shown, rect));
        else if (upright)
            list.Quad(place, rect, picture with { Y = picture.W + (picture.Y - picture.W) * share }, look);
        else
            list.Quad(place, rect, picture with { Z = picture.X + (picture.Z - picture.X) * share }, look);
    }

    void DrawSector(DrawList list, Sprite shown, in Matrix3x2 place, in Rect rect, in Look look)
    {
        const int Corners = 4;
        // The corners of a square around the middle, in the order in which the hand passes them, and its eighths of a turn.
        ReadOnlySpan<Vector2> square = [new(1, 1), new(1, -1), new(-1, -1), new(-1, 1)];
        Span<Vertex> fan = stackalloc Vertex[Corners + 3];
        Span<ushort> triangles = stackalloc ushort[(Corners + 1) * 3];
        var count = 0;
        fan[count++] = Corner(Vector2.Zero, rect, shown.Picture, look);
        fan[count++] = Corner(new(0, 1), rect, shown.Picture, look);
        for (var i = 0; i < Corners && FillAmount * 8 > 1 + 2 * i; i++)
            fan[count++] = Corner(square[i], rect, shown.Picture, look);
        var (sin, cos) = MathF.SinCos(FillAmount * MathF.Tau);
        fan[count++] = Corner(new Vector2(sin, cos) / Math.Max(Math.Abs(sin), Math.Abs(cos)), rect, shown.Picture, look);
        for (var i = 0; i < count - 2; i++)
            (triangles[3 * i], triangles[3 * i + 1], triangles[3 * i + 2]) = (0, (ushort)(i + 1), (ushort)(i + 2));
        list.Triangles(place, fan[..count], triangles[..((count - 2) * 3)]);
    }

    static Vertex Corner(Vector2 at, in Rect rect, in Vector4 picture, in Look look)
    {
        var share = (at + Vector2.One) / 2;
        return new(rect.Min + share * rect.Size,
            new(picture.X + (picture.Z - picture.X) * share.X, picture.W + (picture.Y - picture.W) * share.Y), look);
    }
}
