using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Text;

/// A letter of a font. Measures are shares of the font size; y points up from the baseline.
public sealed class Glyph
{
    internal int Index;

    /// From this letter's pen to the next one's.
    public float Width { get; internal set; }

    /// Where its picture lies around the pen, the room for an outline included. Nothing to draw without a texture.
    public Rect Bounds { get; internal set; }
    public Texture? Texture { get; internal set; }

    /// The part of the texture as left, top, right and bottom, from 0 to 1.
    public Vector4 Picture { get; internal set; }
}

/// A typeface of one weight. Letters are drawn when they are first asked for.
public sealed class Font
{
    readonly FontFile file;
    readonly GlyphSheet sheet;
    readonly Dictionary<int, Glyph> glyphs = [];
    readonly Dictionary<(int, int), float> kerning = [];

    public Font(string name, byte[] data, GlyphSheet sheet)
    {
        (Name, this.sheet) = (name, sheet);
        file = new FontFile(data);
    }

    public string Name { get; }
    public float Ascent => file.Ascent;
    public float Descent => file.Descent;

    public Glyph this[int character]
    {
        get
        {
            if (!glyphs.TryGetValue(character, out var glyph))
                glyphs[character] = glyph = Make(character);
            return glyph;
        }
    }

    /// The width of a text in one line, as a share of the font size.
    public float WidthOf(ReadOnlySpan<char> text)
    {
        var width = 0f;
        foreach (var letter in text)
            width += this[letter].Width;
        return width;
    }

    /// How much further apart than their widths say; less than 0 as a rule.
    public float Kerning(int left, int right)
    {
        if (file.Kerning is null)
            return 0;
        if (!kerning.TryGetValue((left, right), out var way))
            kerning[(left, right)] = way = file.Kerning.Between(this[left].Index, this[right].Index) * file.Unit;
        return way;
    }

    public override string ToString() => Name;

    Glyph Make(int character)
    {
        var index = file.GlyphOf(character);
        var glyph = new Glyph { Index = index, Width = file.WidthOf(index) };
        var lines = new List<Vector4>();
        file.AddOutline(index, lines);
        if (lines.Count > 0)
            (glyph.Texture, glyph.Bounds, glyph.Picture) = sheet.Add(lines);
        return glyph;
    }
}
