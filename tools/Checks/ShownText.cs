using System.Text;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Text;

namespace Cloudlift.Checks;

/// What players would see of a text, if nobody looked first: marks and letters that the game doesn't know.
sealed partial class ShownText(Folder content)
{
    readonly Pictures pictures = new(content);
    readonly FontFile[] fonts = [.. Directory.GetFiles(content.Resolve("fonts"), "*.ttf").Select(path => new FontFile(File.ReadAllBytes(path)))];
    readonly Dictionary<int, bool> canBeDrawn = [];
    readonly List<Letter> letters = [];

    public string? WrongWith(string words)
    {
        if (words.Contains('\\'))
            return "a backslash is shown as it is: a new line is <br>";
        if (words.Contains("\"\""))
            return "two quotation marks are shown as two, though programs for tables write them for one: take “these”, or «these»";
        if (Brace().Match(words) is { Success: true } brace)
            return $"{brace.Value} is shown as it is: what the game puts in stands as {{0}}, {{1}} ..., in every language";
        using var log = Log.Capture(); // of pictures that aren't there
        RichText.Read(words, default, letters, pictures.Find);
        var seen = new StringBuilder();
        foreach (var letter in letters)
            if (letter.Character != '\n' && !CanBeDrawn(letter.Character))
                return $"the fonts have no letter {new Rune(letter.Character)}";
            else
                seen.Append(new Rune(letter.Character));
        return Mark().Match($"{seen}") is { Success: true } mark ? $"{mark.Value} is shown as it is: the marks are <b>, <br>, <color=#ff8a3d>, <size=150%> and <sprite=items/gold>, and </b>, </color>, </size> end them" : null;
    }

    bool CanBeDrawn(int letter)
    {
        if (!canBeDrawn.TryGetValue(letter, out var can))
            canBeDrawn[letter] = can = Array.TrueForAll(fonts, font => font.GlyphOf(letter) > 0);
        return can;
    }

    /// Any that isn't around a number.
    [GeneratedRegex(@"\{(?!\d\})[^}]*\}?|(?<!\{\d)\}")]
    private static partial Regex Brace();

    [GeneratedRegex(@"<[/\p{L}][^>]*>?")]
    private static partial Regex Mark();
}
