using System.Text.RegularExpressions;
using System.Xml;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3.Levels;

/// Turns the text of a level document into its records.
public static partial class LevelReader
{
    /// Cells from the corner of the board; all the ground in between takes memory.
    const int Farthest = 200;

    /// <param name="source">What messages call the document, such as "Match3/Levels/12.xml".</param>
    /// <param name="wrong">Hears of all values that make no sense; without it the first one is an error.</param>
    /// <exception cref="LevelException">The text is no level document; the message names source, line and reason.</exception>
    public static LevelXml Read(string text, string source, List<LevelNote>? wrong = null)
    {
        try
        {
            using var xml = new LevelText(text, source, wrong);
            xml.Open("LevelXml");
            var level = LevelFormat.Level.Read(xml);
            xml.Close();
            // What falls nowhere would set out and arrive for ever.
            if (level.LevelTiles.Find(tile => tile is { GravX: 0, GravY: 0 }) is { } stuck)
                throw new LevelException(source, stuck.Line, "things can't fall towards (0, 0): one step down, up, left or right");
            if (level.LevelTiles.Find(tile => Math.Abs((long)tile.Pos2IntX) > Farthest || Math.Abs((long)tile.Pos2IntY) > Farthest) is { } lost)
                throw new LevelException(source, lost.Line, $"({lost.Pos2IntX}, {lost.Pos2IntY}) is too far away for a place of the board");
            level.Source = source;
            level.Ignored = xml.Ignored;
            return level;
        }
        catch (XmlException failure)
        {
            throw new LevelException(source, failure.LineNumber, Reason(failure), failure);
        }
    }

    /// A level by its name, for whoever wants to play it. Either answer comes once, on the main thread.
    public static void Load(IResourceManager resources, string name, bool isTest, Action<LevelXml> read, Action<string> failed) =>
        resources.LoadM3Level(name, isTest, text =>
        {
            var source = ResourceManager.FileOfLevel(name, isTest);
            LevelXml level;
            try { level = Read(text ?? throw new LevelException(source, 0, "there is no such level"), source); }
            catch (LevelException failure)
            {
                failed(failure.Message);
                return;
            }
            read(level);
        });

    /// What a level asks for, for whoever announces it; null when there is no such level.
    public static void GetLevelInfo(IResourceManager resources, string name, Action<LevelXml?> callback) =>
        Load(resources, name, isTest: false, callback, reason =>
        {
            Log.Error(reason);
            callback(null);
        });

    /// A copy that can be changed without touching this document.
    public static LevelXml DeepClone(this LevelXml level)
    {
        var copy = LevelFormat.Level.Copy(level);
        copy.Source = level.Source;
        return copy;
    }

    [GeneratedRegex(@"'(\w+)' start tag on line (\d+).*end tag of '(\w+)'")]
    private static partial Regex OtherEnd();

    static string Reason(XmlException failure)
    {
        // The parser's own words for this are advice to programmers.
        if (failure.Message.Contains("DTD", StringComparison.Ordinal))
            return "a document type (DOCTYPE) has no place in a level";
        if (failure.Message.Contains("cannot begin with", StringComparison.Ordinal) || failure.Message.Contains("invalid attribute character", StringComparison.Ordinal))
            return "a quotation mark is missing in this line";
        if (OtherEnd().Match(failure.Message) is { Success: true, Groups: [_, var begun, var line, var ended] })
            return $"<{begun}> of line {line} has to be closed first, and </{ended}> stands here";
        // It ends its sentences with the position, which the message already starts with.
        var at = failure.Message.LastIndexOf(" Line ", StringComparison.Ordinal);
        return at < 0 ? failure.Message : failure.Message[..at];
    }
}

/// A level document that cannot be used: "Match3/Levels/12.xml, line 40: no item kind "Boxx"".
public sealed class LevelException(string source, int line, string reason, Exception? cause = null)
    : Exception(line > 0 ? $"{source}, line {line}: {reason}" : $"{source}: {reason}", cause)
{
    /// 0 when the whole document is meant.
    public int Line => line;
    public string Reason => reason;
}
