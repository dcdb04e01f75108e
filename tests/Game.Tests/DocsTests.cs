using System.Text.RegularExpressions;
using Cloudlift.Checks;
using Cloudlift.Engine.Assets;

namespace Cloudlift.Game.Tests;

/// Whoever copies what the manuals show into the files that they name has a game that works.
public sealed partial class DocsTests
{
    /// What designers write; the rest is made of it.
    static readonly string[] sources = ["library", "locale", "levels", "lessons", "map"];

    [Fact]
    public void All_examples_for_designers_work_as_they_stand()
    {
        var copy = ContentCopy.Of(sources);
        var added = new[] { "library", "levels", "map", "scenes" }.SelectMany(page => Add(copy, page)).ToArray();
        Assert.True(added.Length >= 18, $"only {string.Join(", ", added)}");
        Assert.DoesNotContain(ContentCheck.Run(copy), mistake => !mistake.IsNote);
        Directory.Delete(copy.Root, recursive: true);
    }

    /// Chapter by chapter. Who has begun with the examples of one has made something of their own out of them: its numbers are taken.
    static IEnumerable<string> Add(Folder copy, string page)
    {
        var text = File.ReadAllText(Path.Combine(Folder.Content().Root, $"../docs/{page}.md")).ReplaceLineEndings("\n");
        foreach (var chapter in text.Split("\n## "))
        {
            (string File, string Lines, string Among)[] examples = [.. ExamplesOf(chapter)];
            var isTaken = Array.Exists(examples, example => copy.Exists(example.File) && copy.ReadText(example.File).Contains(KeyOf(example.Lines), StringComparison.Ordinal));
            foreach (var (file, lines, among) in examples)
            {
                if (!isTaken)
                    Add(copy, file, lines, among);
                yield return file;
            }
        }
    }

    /// An example belongs to the file that the words right before it name first.
    static IEnumerable<(string File, string Lines, string Among)> ExamplesOf(string chapter)
    {
        foreach (Match example in Example().Matches(chapter))
        {
            var (words, lines) = (example.Groups["words"].Value, example.Groups["lines"].Value);
            if (FileName().Match(words) is not { Success: true, Groups: [_, { Value: var name }] })
                continue;
            var file = name.StartsWith("content/", StringComparison.Ordinal) ? name["content/".Length..] : $"library/{name}";
            if (sources.Contains(file.Split('/')[0]))
                foreach (var each in file.EndsWith(".csv", StringComparison.Ordinal) ? ["locale/en.csv", "locale/ru.csv"] : (string[])[file])
                    yield return (each, lines, List().Match(words).Groups[1].Value);
        }
    }

    /// What no second record may begin with; of a file of its own nothing, so that it is taken as soon as it is there.
    static string KeyOf(string lines) => Key().Match(lines).Value;

    static void Add(Folder copy, string file, string lines, string among)
    {
        var text = copy.Exists(file) ? copy.ReadText(file) : "";
        copy.Write(file, text.Insert(
            among.Length > 0 ? text.IndexOf('\n', text.IndexOf($"\"{among}\": [", StringComparison.Ordinal)) + 1
            : file == "map/mapObjects.json" ? text.IndexOf("\n{\n", StringComparison.Ordinal) + 3
            : file.StartsWith("library/", StringComparison.Ordinal) ? text.LastIndexOf(']') : text.Length, lines));
    }

    [GeneratedRegex(@"^(\{ ""\w+"": \d+,|""\w+"":|\w+,)")]
    private static partial Regex Key();

    [GeneratedRegex(@"(?<words>[^\n]+)\n\n```(?:jsonc|xml)?\n(?<lines>.*?)```", RegexOptions.Singleline)]
    private static partial Regex Example();

    [GeneratedRegex(@"`((?:content/)?[\w/-]+\.(?:jsonc?|csv|xml))`")]
    private static partial Regex FileName();

    [GeneratedRegex(@"among the `(\w+)`")]
    private static partial Regex List();
}
