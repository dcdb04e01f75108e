using System.Globalization;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game;

/// Chooses the language. Every text on the screen follows at once.
public interface ILocalizationController
{
    /// "ru" or "en": what the player chose, and until then the language of the system.
    string CurrentLocale { get; }

    /// Remembers the language and shows its texts. False, and nothing changed, when there are none.
    bool SelectLanguage(string locale);

    /// Shows these texts instead of the present ones.
    void UpdateLocalization(string content);

    /// Newer texts of the present language have come.
    void ReadAgain();
}

public sealed class Localization : ILocalization, ILocalizationController
{
    const string ChosenKey = "currentLanguage";

    /// The languages there are, by code, each under its own name.
    public static readonly IReadOnlyDictionary<string, string> Languages = new OrderedDictionary<string, string> { ["ru"] = "Русский", ["en"] = "English" };

    readonly Dictionary<string, string> texts = [];
    readonly Folder content;
    readonly LoadingHelper? downloads;
    readonly Preferences preferences;

    /// <param name="downloads">none without a server: the game's own texts count then, whatever was fetched before</param>
    public Localization(Folder content, LoadingHelper? downloads, Preferences preferences)
    {
        (this.content, this.downloads, this.preferences) = (content, downloads, preferences);
        UpdateLocalization(Read(CurrentLocale));
    }

    public event Action? OnUpdated;

    public string CurrentLocale =>
        preferences.GetText(ChosenKey) is var chosen && Languages.ContainsKey(chosen) ? chosen
        : LanguageHelper.SystemLanguage is var system && Languages.ContainsKey(system) ? system
        : "en";

    /// All that the present texts are written with.
    public IReadOnlySet<char> Letters => texts.Values.SelectMany(text => text).ToHashSet();

    public string Translate(string key) => texts.GetValueOrDefault(key, key);

    public bool HasIdent(string key) => texts.ContainsKey(key);

    public string Number(int amount) =>
        amount.ToString("N0", CultureInfo.InvariantCulture).Replace(',', CurrentLocale == "ru" ? '\u00a0' : ',');

    public bool SelectLanguage(string locale)
    {
        if (!Languages.ContainsKey(locale) || Read(locale) is not { Length: > 0 } text)
            return false;
        preferences.Set(ChosenKey, locale);
        preferences.Save();
        UpdateLocalization(text);
        return true;
    }

    public void UpdateLocalization(string content)
    {
        LocalizationReader.Parse(content, texts);
        OnUpdated.Tell();
    }

    public void ReadAgain()
    {
        if (Read(CurrentLocale) is { Length: > 0 } text)
            UpdateLocalization(text);
    }

    /// A text that the server has sent is newer than the one that came with the game. What it doesn't know, since the game
    /// is newer than what was fetched, is the game's own. Of two texts for one key the later one counts.
    string Read(string locale) => string.Join('\n',
        Read(locale, () => content.ReadText($"locale/{locale}.csv")),
        Read(locale, () => downloads?.DecompressFromFile($"locale/{locale}.csv.gz") ?? "")).Trim('\n');

    static string Read(string locale, Func<string> read)
    {
        try
        {
            return read();
        }
        catch (Exception failure) when (failure is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Error($"[Localization] Cannot read the texts of \"{locale}\": {failure.Message}");
            return "";
        }
    }
}
