using Cloudlift.Engine.Mathematics;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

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

    /// What a check trips over is a mistake of the file that it looks at.
    internal static Mistake Of(string file, Exception failure) => failure switch
    {
        InvalidDataException => new(file, failure.Data["line"] as int? ?? 0, failure.Data["column"] as int? ?? 0, failure.Data["reason"] as string ?? failure.Message),
        LevelException level => new(file, level.Line, 0, level.Reason),
        TuningException tuning => new(file, tuning.Line, 0, tuning.Reason),
        _ => new(file, 0, 0, ReasonOf(failure)),
    };

    internal static string ReasonOf(Exception failure) => failure is IOException or UnauthorizedAccessException
        ? failure.Message
        : $"something in it makes no sense to the game ({failure.Message}): take back the last change, or look for a number that is far too large";

    public override string ToString() => $"{File}{(Line > 0 ? $", line {Line}" : "")}{(Column > 0 ? $", column {Column}" : "")}: {Reason}";
}

static class MistakeList
{
    /// Whatever a file does to its check, it is named, and the next one is looked at.
    public static void Look(this List<Mistake> mistakes, string file, Action check)
    {
        try { check(); }
        catch (Exception failure) { mistakes.Add(Mistake.Of(file, failure)); }
    }
}
