using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Game;

namespace Cloudlift.Checks;

/// What the game says, in every language.
sealed partial class Texts(Folder content)
{
    static readonly string[] Files = ["locale/en.csv", "locale/ru.csv"];

    readonly (string File, Dictionary<string, string> ByKey)[] languages = [.. from file in Files select (file, Read(content, file))];

    /// A reason when there are no such words. Those that only one language lacks are told beside the other's.
    public IEnumerable<string> Missing(string key) =>
        Array.TrueForAll(languages, language => language.ByKey.GetValueOrDefault(key, "").Length == 0) ? [$"{string.Join(" and ", Files)} have no text {key}"] : [];

    /// A reason for each language in which it is longer than this.
    public IEnumerable<string> LongerThan(int words, string key) =>
        from language in languages
        let length = language.ByKey.GetValueOrDefault(key, "").Split(' ').Length
        where length > words
        select $"{key} has {length} words in {language.File}: nobody reads more than {words}";

    /// What is said in one language only, or twice; and quotation marks that were never closed, which take the next texts along.
    public static IReadOnlyList<Mistake> Check(Folder content)
    {
        var (mistakes, all, cut) = (new List<Mistake>(), new Texts(content).languages, new HashSet<string>());
        foreach (var (file, _) in all)
            mistakes.Look(file, () =>
            {
                var text = content.ReadText(file);
                if (text.IndexOf('\uFFFD') is >= 0 and var lost)
                    Say(file, lost, "these letters can't be read: save the file as UTF-8");
                else if (OtherSeparator().Matches(text) is [var first, ..] others)
                    Say(file, first.Index, $"a comma belongs between {first.Groups[1]} and its text{(others.Count > 1 ? $", also in {others.Count - 1} other lines: some programs for tables save them with another mark unless told to" : "")}");
                else if (OtherColumn().Matches(text) is [var column, ..] more)
                    Say(file, column.Index, $"a line has a key and one text, which stands in quotation marks when there is a comma in it: take away what follows{(more.Count > 1 ? $", also in {more.Count - 1} other lines" : "")}");
                else
                    Each(file, (begin, key, words) =>
                    {
                        if (!Key().IsMatch(key) || LostKey().IsMatch(words))
                            Say(file, begin, "a quotation mark is missing before this, or one too many stands there: the texts that follow would be lost");
                    });
            });
        cut.UnionWith(mistakes.Select(mistake => mistake.File));
        foreach (var (file, _) in all.Where(language => !cut.Contains(language.File)))
        {
            var seen = new HashSet<string>();
            var shown = new ShownText(content);
            mistakes.Look(file, () => Each(file, (begin, key, words) =>
            {
                if (!seen.Add(key))
                    Say(file, begin, $"there is a text {key} already");
                else if (words.Length == 0)
                    Say(file, begin, $"{key} says nothing");
                if (shown.WrongWith(words) is { } reason)
                    Say(file, begin, $"{key}: {reason}");
                else if (file != all[0].File && !cut.Contains(all[0].File) && all[0].ByKey.TryGetValue(key, out var first) && PlacesIn(first) is var there && PlacesIn(words) is var here && here != there)
                    Say(file, begin, $"{key} has {(here == "" ? "no place" : here)} for what the game puts in, and {(there == "" ? "none" : there)} in {all[0].File}: both need the same");
                foreach (var (other, texts) in all)
                    if (!texts.ContainsKey(key) && !cut.Contains(other))
                        Say(file, begin, $"{other} has no text {key}");
            }));
        }
        foreach (var path in Directory.GetFiles(content.Resolve("locale"), "*.csv").Order(StringComparer.Ordinal))
            if ($"locale/{Path.GetFileName(path)}" is var file && !Files.Contains(file))
                mistakes.Add(new(file, 0, 0, $"nobody sees these texts: the game reads only {string.Join(" and ", Files)}") { IsNote = true });
        return mistakes;

        static string PlacesIn(string words) => string.Join(" and ", Place().Matches(words).Select(place => place.Value).Distinct().Order(StringComparer.Ordinal));

        void Say(string file, int begin, string reason) => mistakes.Add(Mistake.In(file, content.ReadText(file), begin, reason));

        void Each(string file, Action<int, string, string> found)
        {
            var (text, at) = (content.ReadText(file), 0);
            LocalizationReader.Parse(text, (end, key, words) =>
            {
                found(Math.Max(at, text.IndexOf(key, at, StringComparison.Ordinal)), key, words);
                at = end;
            });
        }
    }

    static Dictionary<string, string> Read(Folder content, string file)
    {
        var texts = new Dictionary<string, string>();
        if (content.Exists(file))
            LocalizationReader.Parse(content.ReadText(file), texts);
        return texts;
    }

    [GeneratedRegex(@"^[^\n""]+$")]
    private static partial Regex Key();

    [GeneratedRegex(@"^([A-Z][A-Z0-9]*_\w+)[;\t]", RegexOptions.Multiline)]
    private static partial Regex OtherSeparator();

    /// Something after a text in quotation marks, or close behind a comma in one without.
    [GeneratedRegex(@"^""?\w+""?,(?:""(?:[^""]|"""")*"",|[^""\n][^\n]*,[^\s\d,])", RegexOptions.Multiline)]
    private static partial Regex OtherColumn();

    [GeneratedRegex(@"\{\d\}")]
    private static partial Regex Place();

    /// A whole line of the file within a text.
    [GeneratedRegex(@"\n[A-Z][A-Z0-9]*_\w+,")]
    private static partial Regex LostKey();
}
