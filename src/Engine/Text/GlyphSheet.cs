using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Text;

/// The pictures of all letters used so far, of all fonts together, so that mixed text stays one batch.
public sealed class GlyphSheet
{
    /// Pixels for a letter of size 1, and how far an outline can reach beyond its rim.
    public const int LetterPixels = 56, Reach = 9;

    const int Width = 2048, Height = 512;

    Texture? page;
    int x, y, rowHeight;

    /// The largest outline, as a share of the font size.
    public const float WidestOutline = (float)Reach / LetterPixels;

    /// Draws a glyph; the lines are shares of the font size. Gives where it lies around the pen, and in the texture.
    internal (Texture, Rect, Vector4) Add(List<Vector4> lines)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var line in lines)
        {
            low = Vector2.Min(low, new(line.X, line.Y));
            high = Vector2.Max(high, new(line.X, line.Y));
        }
        var corner = new Vector2(MathF.Floor(low.X * LetterPixels) - Reach - 1, MathF.Floor(low.Y * LetterPixels) - Reach - 1);
        var width = (int)MathF.Ceiling(high.X * LetterPixels - corner.X) + Reach + 1;
        var height = (int)MathF.Ceiling(high.Y * LetterPixels - corner.Y) + Reach + 1;
        for (var i = 0; i < lines.Count; i++)
            lines[i] = lines[i] * LetterPixels - new Vector4(corner, corner.X, corner.Y);

        Reserve(width, height);
        DistanceField.Draw(lines, width, height, Reach, page!.Pixels.AsSpan(y * Width + x), Width);
        page.Changed(x, y, width, height);
        var picture = new Vector4((float)x / Width, (float)y / Height, (float)(x + width) / Width, (float)(y + height) / Height);
        x += width + 1;
        rowHeight = Math.Max(rowHeight, height + 1);
        return (page, new Rect(corner.X / LetterPixels, corner.Y / LetterPixels, (float)width / LetterPixels, (float)height / LetterPixels), picture);
    }

    void Reserve(int width, int height)
    {
        if (x + width > Width)
            (x, y, rowHeight) = (0, y + rowHeight, 0);
        if (page is not null && y + height <= Height)
            return;
        page = Texture.Grey("letters", Width, Height);
        (x, y, rowHeight) = (0, 0, 0);
    }
}
