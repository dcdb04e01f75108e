using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Text;

/// A letter in its place. Without a colour it has the text's own; pictures in the line keep theirs.
public readonly record struct PlacedLetter(Rect Bounds, Vector4 Picture, Texture Texture, Color? Color, float Size, bool IsPicture);

/// Breaks letters into lines and puts each in its place. Kept and filled again when the text changes.
public sealed class TextBlock
{
    readonly record struct Line(int From, int To, float Width, float Up, float Down);

    readonly List<Line> lines = [];

    /// The size of all lines at the scale they were broken for.
    public Vector2 Size { get; private set; }
    public int LineCount => lines.Count;

    /// A word was longer than the line.
    public bool BreaksWord { get; private set; }

    /// Finds the lines. With "even" they become about equally long, which suits centred text.
    public void Break(List<Letter> letters, float width, float scale = 1, float spacing = 1, bool even = false)
    {
        BreakAt(letters, width, scale, spacing);
        if (!even || lines.Count is < 2 or > 6)
            return;
        var (count, narrow, wide) = (lines.Count, Size.X / 2, Size.X);
        for (var i = 0; i < 7; i++)
        {
            var middle = (narrow + wide) / 2;
            BreakAt(letters, middle, scale, spacing);
            if (lines.Count > count || Size.X > middle || BreaksWord)
                narrow = middle;
            else
                wide = middle;
        }
        BreakAt(letters, wide, scale, spacing);
    }

    /// Puts the letters into a rectangle; (0, 1) aligns to the upper left.
    public void Place(List<Letter> letters, in Rect into, Vector2 align, float scale, List<PlacedLetter> placed)
    {
        placed.Clear();
        var y = into.Y + Size.Y + (into.Height - Size.Y) * align.Y;
        foreach (var line in lines)
        {
            y -= line.Up;
            var x = into.X + (into.Width - line.Width) * align.X;
            for (var i = line.From; i < line.To; i++)
            {
                var letter = letters[i];
                if (i > line.From)
                    x += Kerning(letters, i, scale);
                var size = letter.Size * scale;
                if (letter.Picture is { } picture)
                {
                    var bounds = PictureBounds(letter, scale);
                    placed.Add(new(bounds with { X = x, Y = y + bounds.Y }, picture.Picture, picture.Texture, null, size, true));
                }
                else if (letter.Font[letter.Character] is { Texture: { } texture } glyph)
                    placed.Add(new(new(x + glyph.Bounds.X * size, y + glyph.Bounds.Y * size, glyph.Bounds.Width * size, glyph.Bounds.Height * size),
                        glyph.Picture, texture, letter.Color, size, false));
                x += WidthOf(letter, scale);
            }
            y -= line.Down;
        }
    }

    /// How far the pen has come before this letter, within its line. For the writing mark of text fields.
    public float PenBefore(List<Letter> letters, int letter, float scale = 1)
    {
        var x = 0f;
        foreach (var line in lines)
            if (letter >= line.From && letter <= line.To)
                for (var i = line.From; i < letter; i++)
                    x += WidthOf(letters[i], scale) + (i > line.From ? Kerning(letters, i, scale) : 0);
        return x;
    }

    /// Any of one letter, and those of two that Russian never leaves at the end of a line.
    static bool EndsSmallWord(List<Letter> letters, int end)
    {
        var length = 0;
        while (length < 3 && end - length > 0 && char.IsLetter((char)letters[end - length - 1].Character))
            length++;
        if (length < end && letters[end - length - 1].Character is not (' ' or '\n' or '«' or '('))
            return false;
        return length == 1 || length == 2
            && (Lower(end - 2), Lower(end - 1)) is ('н', 'а' or 'е' or 'и' or 'о') or ('п' or 'д' or 'с' or 'в' or 'к', 'о') or ('о', 'т' or 'б') or ('з', 'а') or ('и', 'з');

        char Lower(int at) => char.ToLowerInvariant((char)letters[at].Character);
    }

    void BreakAt(List<Letter> letters, float width, float scale, float spacing)
    {
        lines.Clear();
        Size = default;
        BreaksWord = false;
        // A rounding error must not break a line that was measured to fit.
        width += 0.01f;
        var (from, x) = (0, 0f);
        // Where the line may end, and where it may if there is no such place.
        (int End, int Next, float Width) good = (-1, 0, 0), poor = good;
        for (var i = 0; i < letters.Count; i++)
        {
            var letter = letters[i];
            if (letter.Character == '\n')
            {
                Add(letters, from, i, x, scale, spacing);
                (from, good.End, poor.End, x) = (i + 1, -1, -1, 0);
                continue;
            }
            var isSpace = letter.Character == ' ' && letter.Picture is null;
            // No line begins with a dash: it belongs to what was said before. Small words belong to what follows.
            if (isSpace && !(i + 1 < letters.Count && letters[i + 1].Character is '–' or '—'))
                if (EndsSmallWord(letters, i))
                    poor = (i, i + 1, x);
                else
                    good = (i, i + 1, x);
            var way = WidthOf(letter, scale) + (i > from ? Kerning(letters, i, scale) : 0);
            if (!isSpace && x + way > width && i > from)
            {
                var at = good.End >= 0 ? good : poor.End >= 0 ? poor : (End: i, Next: i, Width: x);
                // A word longer than the line breaks where it must.
                BreaksWord |= good.End < 0 && poor.End < 0;
                Add(letters, from, at.End, at.Width, scale, spacing);
                (from, good.End, poor.End, x) = (at.Next, -1, -1, 0);
                i = at.Next - 1;
                continue;
            }
            x += way;
            if (letter.Character == '-')
                poor = (i + 1, i + 1, x);
            else if (letter.Character is '–' or '—')
                good = (i + 1, i + 1, x);
        }
        Add(letters, from, letters.Count, x, scale, spacing);
    }

    void Add(List<Letter> letters, int from, int to, float width, float scale, float spacing)
    {
        float up = 0, down = 0;
        // An empty line is as high as the letter that ends it.
        for (var i = from; i < Math.Max(to, Math.Min(from + 1, letters.Count)); i++)
        {
            var letter = letters[i];
            up = Math.Max(up, letter.Font.Ascent * letter.Size * scale);
            down = Math.Max(down, letter.Font.Descent * letter.Size * scale);
        }
        var more = (up + down) * (spacing - 1);
        lines.Add(new(from, to, width, up + more / 2, down + more / 2));
        Size = new(Math.Max(Size.X, width), Size.Y + up + down + more);
    }

    static float WidthOf(in Letter letter, float scale) =>
        letter.Picture is null ? letter.Font[letter.Character].Width * letter.Size * scale : PictureBounds(letter, scale).Width;

    static float Kerning(List<Letter> letters, int i, float scale)
    {
        var (before, now) = (letters[i - 1], letters[i]);
        return before.Font == now.Font && before.Picture is null && now.Picture is null
            ? now.Font.Kerning(before.Character, now.Character) * now.Size * scale
            : 0;
    }

    /// A picture is a little higher than a capital, and stands in the middle of it.
    static Rect PictureBounds(in Letter letter, float scale)
    {
        var height = 1.15f * letter.Size * scale;
        return new(0, -0.22f * letter.Size * scale, height * letter.Picture!.Size.X / letter.Picture.Size.Y, height);
    }
}
