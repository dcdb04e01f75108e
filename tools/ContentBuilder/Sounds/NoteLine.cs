using System.Text.RegularExpressions;

namespace Cloudlift.ContentBuilder.Sounds;

/// "harp from G3 60: 1 5 8 - | D5*2 B4+G4": an instrument, its strength, and what it plays, bar by bar.
public sealed partial record NoteLine(string Instrument, string? From, bool IsNear, float Strength, NoteLine.Played[][] Bars)
{
    /// What sounds together (nothing in a rest), and for how many steps.
    public readonly record struct Played(string[] Names, float Steps);

    /// What is struck or plucked rings on after its time.
    static readonly HashSet<string> Ringing =
        ["piano", "celesta", "glockenspiel", "musicbox", "vibraphone", "marimba", "xylophone", "bells", "dulcimer", "tinkle", "guitar", "harp", "kalimba", "steeldrum", "timpani", "pizzicato"];

    public float Ring => Ringing.Contains(Instrument) ? 1.2f : 0;

    /// Instruments sit beside each other, each always on the same side.
    public float Side => Instrument is "bass" or "drums" or "timpani" ? 0 : (Instrument.Sum(letter => letter) % 9 - 4) / 8f;

    public static NoteLine Read(string text)
    {
        if (Form().Match(text) is not { Success: true } match)
            throw new ContentException($"\"{text}\" should look like \"marimba 80: C5 E5\" or \"harp from G3 60: 1 5 8\"");
        var bars = match.Groups[5].Value.Split('|').Select(bar => bar.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Step).ToArray()).ToArray();
        return new NoteLine(match.Groups[1].Value, match.Groups[3].Success ? match.Groups[3].Value : null, match.Groups[2].Value == "near", int.Parse(match.Groups[4].Value) / 100f, bars);
    }

    static Played Step(string text)
    {
        var parts = text.Split('*');
        var steps = 1f;
        if (parts.Length > 2 || parts.Length == 2 && !float.TryParse(parts[1], System.Globalization.CultureInfo.InvariantCulture, out steps))
            throw new ContentException($"\"{text}\" should look like C5, C5+E5 or C5*2");
        return new Played(parts[0] == "-" ? [] : parts[0].Split('+'), steps);
    }

    [GeneratedRegex(@"^(\w+)(?: (from|near) ([A-G][#b]?\d))? (\d+): *(.*)$")]
    private static partial Regex Form();
}
