using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Ground;

/// The land's picture as one sees it. Where the screen shows more than that picture has, pieces lie in its place that are as sharp as
/// the screen: those in view, and a few around them.
sealed class SharpGround(RenderTexture picture, Rect canvas, Coverage coverage) : Drawable
{
    /// In units. Its picture has a seam, so that neighbours meet without a line.
    const float Size = 2;
    const int Seam = 2;

    /// So much coarser or finer than the screen a picture still looks the same.
    const float Alike = 1.12f, MuchFiner = 1.5f;

    /// Pixels for a unit: more than any screen shows.
    const float Finest = 480;

    readonly int columns = (int)MathF.Ceiling(canvas.Width / Size), rows = (int)MathF.Ceiling(canvas.Height / Size);
    readonly Dictionary<int, (RenderTexture Picture, float PerUnit)> pieces = [];
    readonly List<int> gone = [];

    float PerUnit => picture.Height / canvas.Height;

    protected override Texture? MainTexture => picture;

    protected override void Draw(DrawList list)
    {
        list.Use(picture);
        if (pieces.Count == 0)
        {
            list.Quad(Matrix3x2.Identity, canvas, new(0, 0, 1, 1), Look);
            return;
        }
        for (var i = 0; i < columns * rows; i++)
            if (!pieces.ContainsKey(i) && PlaceOf(i) is var place)
                list.Quad(Matrix3x2.Identity, place, new((place.X - canvas.X) / canvas.Width, (canvas.Top - place.Top) / canvas.Height,
                    (place.Right - canvas.X) / canvas.Width, (canvas.Top - place.Y) / canvas.Height), Look);
        foreach (var (i, (sharp, _)) in pieces)
        {
            var seam = new Vector2(Seam) / new Vector2(sharp.Width, sharp.Height);
            list.Use(sharp);
            list.Quad(Matrix3x2.Identity, PlaceOf(i), new(seam.X, seam.Y, 1 - seam.X, 1 - seam.Y), Look);
        }
    }

    protected override void Destroyed() => Forget();

    Rect PlaceOf(int piece)
    {
        var (x, y) = (canvas.X + piece % columns * Size, canvas.Y + piece / columns * Size);
        return new(x, y, Math.Min(Size, canvas.Right - x), Math.Min(Size, canvas.Top - y));
    }

    void Forget()
    {
        foreach (var (sharp, _) in pieces.Values)
            sharp.Dispose();
        pieces.Clear();
    }

    /// Lets go of pieces that this view doesn't need, and finds the one that it misses most: its picture has to be painted,
    /// from this place of the world. None when all are there.
    public (RenderTexture Picture, Rect Place)? FindNext(Camera camera, Func<Rect, bool> isSeen)
    {
        var (view, wanted) = (camera.WorldRect, Math.Min(MathF.Ceiling(camera.PixelRect.Height / (2 * camera.Size)), Finest));
        if (wanted <= PerUnit * Alike)
        {
            Forget();
            return null;
        }
        var around = Rect.Around(view.Centre, view.Size + new Vector2(2 * Size));
        foreach (var i in pieces.Keys)
            if (!PlaceOf(i).Overlaps(around))
                gone.Add(i);
        foreach (var i in gone)
            if (pieces.Remove(i, out var far))
                far.Picture.Dispose();
        gone.Clear();
        var (next, nearest) = (-1, float.MaxValue);
        for (var i = 0; i < columns * rows; i++)
            if (PlaceOf(i) is var place && place.Overlaps(around) && Vector2.DistanceSquared(place.Centre, view.Centre) is var away && away < nearest
                && !(pieces.TryGetValue(i, out var piece) && piece.PerUnit * Alike >= wanted && piece.PerUnit <= wanted * MuchFiner) && isSeen(place))
                (next, nearest) = (i, away);
        return next < 0 ? null : Begin(next, wanted);
    }

    (RenderTexture, Rect) Begin(int piece, float perUnit)
    {
        if (pieces.Remove(piece, out var before))
            before.Picture.Dispose();
        var place = PlaceOf(piece);
        var sharp = new RenderTexture("Sharp ground", (int)MathF.Round(place.Width * perUnit) + 2 * Seam, (int)MathF.Round(place.Height * perUnit) + 2 * Seam)
            { Coverage = CoverageOf(place) };
        pieces[piece] = (sharp, perUnit);
        return (sharp, Rect.Around(place.Centre, new Vector2(sharp.Width, sharp.Height) / perUnit));
    }

    /// What the whole picture knows of this place, and of a little around it.
    Coverage CoverageOf(Rect place)
    {
        var scale = new Vector2(coverage.Columns, coverage.Rows) / canvas.Size;
        var (left, top) = ((int)((place.X - canvas.X) * scale.X), (int)((canvas.Top - place.Top) * scale.Y));
        var part = new Coverage((int)MathF.Ceiling(place.Width * scale.X), (int)MathF.Ceiling(place.Height * scale.Y));
        for (var y = 0; y < part.Rows; y++)
            for (var x = 0; x < part.Columns; x++)
                for (var v = Math.Max(top + y - 1, 0); v <= Math.Min(top + y + 1, coverage.Rows - 1); v++)
                    for (var u = Math.Max(left + x - 1, 0); u <= Math.Min(left + x + 1, coverage.Columns - 1); u++)
                        part.Row(y)[x] |= coverage.Row(v)[u];
        return part;
    }
}
