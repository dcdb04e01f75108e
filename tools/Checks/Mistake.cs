using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Checks;

/// Something that is wrong with a file of content. Line and column are counted from 1, 0 when the whole file is meant.
public sealed record Mistake(string File, int Line, int Column, string Reason)
{
    /// Where on the island it is seen.
    public MapCell? At { get; init; }

    /// Worth a look, and may be meant so: the game is built all the same.
    public bool IsNote { get; init; }

    /// Where this place of its text is; the whole file when there is no such place.
    internal static Mistake In(string file, string text, int place, string reason) =>
        place < 0 ? new(file, 0, 0, reason) : new(file, text.AsSpan(0, place).Count('\n') + 1, place - text.AsSpan(0, place).LastIndexOf('\n'), reason);

    /// A file that can't be read.
    internal static Mistake Of(string file, InvalidDataException failure) =>
        new(file, failure.Data["line"] as int? ?? 0, failure.Data["column"] as int? ?? 0, failure.Data["reason"] as string ?? failure.Message);

    public override string ToString() => $"{File}{(Line > 0 ? $", line {Line}" : "")}{(Column > 0 ? $", column {Column}" : "")}: {Reason}";
}
