/*
 * Turns a marked-up string into a flat list of letters, each with its font, size and colour, ready
 * for TextBlock. Read walks the text once and keeps the current look in "now"; Follow changes that
 * look when a mark is understood, and each letter added takes a copy of it. Marks need not be
 * closed or properly nested, since bold, colour and size are tracked apart.
 */
using System.Globalization;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Engine.Text;

/// A letter, or a picture in the line, as the text's marks ask for.
public struct Letter
{
    /// '\n' ends the line.
    public int Character;
    public Font Font;

    /// In the units of whatever shows it.
    public float Size;

    /// None is the text's own colour.
    public Color? Color;
    /// <summary>
    /// Goes with a space as its character, yet TextBlock does not treat it as a place to end the
    /// line.
    /// </summary>
    public Sprite? Picture;
}

/// What a text looks like where its marks say nothing.
public readonly record struct TextStyle(Font Font, Font Bold, float Size);

/// Reads the marks in a text:
///     &lt;b&gt;heavy&lt;/b&gt;  &lt;color=#ff8a3d&gt;...&lt;/color&gt;  &lt;size=60&gt;
/// or &lt;size=150%&gt;...&lt;/size&gt;  &lt;sprite=icons/coin&gt;  &lt;br&gt;
/// What is no mark stays text, so "1 &lt; 2" needs no care.
public static class RichText
{
    /// <summary>
    /// Empties "into" before filling it. Without "pictures", sprite marks stay in the text as they
    /// are written.
    /// </summary>
    public static void Read(string text, in TextStyle style, List<Letter> into, Func<string, Sprite?>? pictures = null, bool hasMarks = true)
    {
        into.Clear();
        // Bold needs only a count. The stacks are made at the first mark that needs them, so plain
        // text creates none.
        var (bold, colors, sizes) = (0, default(Stack<Color>), default(Stack<float>));
        var now = new Letter { Font = style.Font, Size = style.Size };
        for (var i = 0; i < text.Length; i++)
        {
            // Follow gets what lies between the signs, without them. When it returns false, the
            // '<' is added as a letter and reading goes on right behind it.
            if (hasMarks && text[i] == '<' && text.IndexOf('>', i) is var end and > 0 && Follow(text.AsSpan(i + 1, end - i - 1), style, pictures))
            {
                i = end;
                continue;
            }
            // Leaves "\r\n" as a single line end.
            if (text[i] == '\r')
                continue;
            now.Character = text[i];
            // Two chars that form one character above 0xffff become one letter; the ++i steps over
            // the second.
            if (char.IsHighSurrogate(text[i]) && i + 1 < text.Length && char.IsLowSurrogate(text[i + 1]))
                now.Character = char.ConvertToUtf32(text[i], text[++i]);
            into.Add(now);
        }

        bool Follow(ReadOnlySpan<char> mark, in TextStyle style, Func<string, Sprite?>? pictures)
        {
            var equals = mark.IndexOf('=');
            var name = equals < 0 ? mark : mark[..equals];
            var value = equals < 0 ? default : mark[(equals + 1)..].Trim('"');
            switch (name)
            {
                case "br":
                    into.Add(now with { Character = '\n' });
                    return true;
                case "b" or "/b":
                    // Counted, so that in "<b>a<b>b</b>c</b>" the c is still heavy. A closing mark
                    // too many stops at 0.
                    bold = Math.Max(0, bold + (name[0] == 'b' ? 1 : -1));
                    now.Font = bold > 0 ? style.Bold : style.Font;
                    return true;
                // A value that cannot be read fails the "when" and falls to the default, so the
                // mark shows up as text.
                case "color" when Drawing.Color.TryParse(value, out var color):
                    (colors ??= new()).Push(color);
                    now.Color = color;
                    return true;
                case "/color":
                    colors?.TryPop(out _);
                    // Back to the colour around this one, or to null, the text's own.
                    now.Color = colors is { Count: > 0 } ? colors.Peek() : null;
                    return true;
                case "size" when ReadSize(value, now.Size) is { } size:
                    (sizes ??= new()).Push(size);
                    now.Size = size;
                    return true;
                case "/size":
                    sizes?.TryPop(out _);
                    // After sizes 60 and 80, the first closing mark gives 60 again and the second
                    // the style's size.
                    now.Size = sizes is { Count: > 0 } ? sizes.Peek() : style.Size;
                    return true;
                case "sprite" when pictures?.Invoke(value.ToString()) is { } picture:
                    into.Add(now with { Character = ' ', Picture = picture });
                    return true;
                default:
                    return false;
            }
        }
    }

    /// <summary>
    /// Null for what is no number or not above 0. The invariant culture keeps "1.5" the same in
    /// every language.
    /// </summary>
    static float? ReadSize(ReadOnlySpan<char> text, float now)
    {
        var isShare = text.EndsWith("%");
        if (!float.TryParse(text.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var size) || size <= 0)
            return null;
        // A share counts from the size in force, not from the style's: 150% within 40 gives 60,
        // and 50% within that gives 30.
        return isShare ? now * size / 100 : size;
    }
}
