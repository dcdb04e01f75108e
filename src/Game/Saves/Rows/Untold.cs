using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// Part of the story that the player hasn't seen to its end.
public sealed class Untold : ISQLDumper
{
    public int id { get; set; }
    public int type { get; set; }
    public string? content { get; set; }

    public string ToDump() => Invariant($"{id},{type},{SqlText.Quote(content)}");
    public override string ToString() => Invariant($"[Untold: Id={id}, Type={type}, {content}]");
}
