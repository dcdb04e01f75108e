using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Gui;

/// The shape of a light, and how it lies over what is lit. A soft edge reaches beyond that.
sealed class SpotMask : IDisposable
{
    /// In canvas units: round corners, and how far soft light reaches.
    const float Corner = 24, Softness = 84;

    /// The same around cells, in cells.
    const float CellCorner = 0.3f, CellSoftness = 0.42f;

    const int PixelsACell = 40;

    readonly float size;

    /// This much on each side keeps its width, however far the rest is stretched; 0 stretches everything.
    readonly float edge;
    readonly Func<Rect, Rect> around;

    SpotMask(string name, Vector2 size, float pixels, ReadOnlySpan<Rect> lit, float corner, float soft, float edge, Func<Rect, Rect> around)
    {
        (this.size, this.edge, this.around) = (size.X, edge, around);
        Texture = Draw(name, size, pixels, lit, corner, soft);
    }

    public Texture Texture { get; }

    /// What the whole mask covers when it lights this.
    public Rect Around(Rect spot) => around(spot);

    /// For the shader: the edges as shares of the mask, and its stretched length in mask lengths.
    public Vector4 Slice(float length) => edge == 0 ? Vector4.Zero : new(edge / size, edge / size, Math.Max(length, 2 * edge) / size, 1);

    public void Dispose() => Texture.Dispose();

    public static SpotMask Of(ProjectorType type, bool isSoft)
    {
        if (type == ProjectorType.Circle)
        {
            // A circle is stretched as a whole, its soft edge too.
            const float Diameter = 512;
            var softness = isSoft ? Diameter * 0.16f : 1;
            var grows = isSoft ? Diameter / (Diameter - 2 * softness) : 1;
            return new("Round spot", new(Diameter), isSoft ? 0.5f : 1,
                [new(softness, softness, Diameter - 2 * softness, Diameter - 2 * softness)], Diameter / 2, softness, 0,
                spot => Rect.Around(spot.Centre, spot.Size * grows));
        }
        var corner = type == ProjectorType.RoundedRect ? Corner : 0;
        var soft = isSoft ? Softness : 0;
        var edge = corner + soft;
        var size = 2 * edge + 16;
        return new($"{type} spot", new(size), isSoft ? 0.5f : 1, [new(soft, soft, size - 2 * soft, size - 2 * soft)],
            corner, soft, edge, spot => Grown(spot, new(soft)));
    }

    /// Light on places that belong together.
    public static SpotMask Figure(ReadOnlySpan<Rect> places, out Rect all)
    {
        all = places[0];
        foreach (var place in places)
            all = Rect.Between(Vector2.Min(all.Min, place.Min), Vector2.Max(all.Max, place.Max));
        var whole = Grown(all, new(CellSoftness));
        var lit = new Rect[places.Length];
        for (var i = 0; i < lit.Length; i++)
            lit[i] = places[i] with { X = places[i].X - whole.X, Y = places[i].Y - whole.Y };
        var reach = new Vector2(CellSoftness) / all.Size;
        return new("Lit cells", whole.Size, PixelsACell, lit, CellCorner, CellSoftness, 0, spot => Grown(spot, spot.Size * reach));
    }

    static Rect Grown(Rect place, Vector2 by) => Rect.Around(place.Centre, place.Size + 2 * by);

    static Texture Draw(string name, Vector2 size, float pixels, ReadOnlySpan<Rect> lit, float corner, float soft)
    {
        var (width, height) = ((int)MathF.Ceiling(size.X * pixels), (int)MathF.Ceiling(size.Y * pixels));
        var mask = Texture.FromPixels(name, width, height);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var at = new Vector2((x + 0.5f) / width, 1 - (y + 0.5f) / height) * size;
                var distance = float.MaxValue;
                foreach (var place in lit)
                    distance = Math.Min(distance, Distance(place, at, Math.Min(corner, Math.Min(place.Width, place.Height) / 2)));
                var dark = soft == 0 ? Math.Clamp(distance * pixels, 0, 1) : Math.Clamp(distance / soft, 0, 1);
                mask.Pixels![(y * width + x) * 4 + 3] = (byte)(255 * (1 - dark * dark * (3 - 2 * dark)));
            }
        return mask;
    }

    /// To a place with round corners.
    static float Distance(Rect place, Vector2 at, float corner) =>
        Math.Max(0, Vector2.Max(Vector2.Abs(at - place.Centre) - place.Size / 2 + new Vector2(corner), Vector2.Zero).Length() - corner);
}
