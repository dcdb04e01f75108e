using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Checks;

/// Something that is wrong with a file of content. Line and column are counted from 1, 0 when the whole file is meant.
public sealed record Mistake(string File, int Line, int Column, string Reason)
{
    /// Where on the island it is seen.
    public MapCell? At { get; init; }

    /// Worth a look, and may be meant so: the game is built all the same.
    public bool IsNote { get; init; }

    public override string ToString() => $"{File}{(Line > 0 ? $", line {Line}" : "")}{(Column > 0 ? $", column {Column}" : "")}: {Reason}";
}
