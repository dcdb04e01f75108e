using Cloudlift.Engine.Assets;
using Cloudlift.Game;

namespace Cloudlift.Checks;

/// What the game says, in every language.
sealed class Texts(Folder content)
{
    readonly (string File, Dictionary<string, string> ByKey)[] languages = [.. from language in new[] { "en", "ru" } select Read(content, $"locale/{language}.csv")];

    /// A reason for each language in which there are no such words.
    public IEnumerable<string> Missing(string key) =>
        from language in languages where language.ByKey.GetValueOrDefault(key, "").Length == 0 select $"{language.File} has no text {key}";

    /// A reason for each language in which it is longer than this.
    public IEnumerable<string> LongerThan(int words, string key) =>
        from language in languages
        let length = language.ByKey.GetValueOrDefault(key, "").Split(' ').Length
        where length > words
        select $"{key} has {length} words in {language.File}: nobody reads more than {words}";

    static (string, Dictionary<string, string>) Read(Folder content, string file)
    {
        var texts = new Dictionary<string, string>();
        if (content.Exists(file))
            LocalizationReader.Parse(content.ReadText(file), texts);
        return (file, texts);
    }
}
