using System.Globalization;

namespace Cloudlift.Game;

/// The system's language, and how the server knows it.
public static class LanguageHelper
{
    static readonly HashSet<string> Codes =
    [
        "AF", "AR", "EU", "BG", "CA", "ZH", "CS", "DA", "NL", "EN", "ET", "FO", "FI", "FR", "DE", "EL", "HU", "IS",
        "IT", "JA", "KO", "LV", "LT", "NO", "PL", "PT", "RO", "RU", "SK", "SL", "ES", "SV", "TH", "TR", "UK", "VI",
    ];

    /// Those that the server knows by another code than the system does.
    static readonly Dictionary<string, string> Others = new()
    {
        ["BE"] = "BY", ["HE"] = "IW", ["ID"] = "IN", ["NB"] = "NO", ["NN"] = "NO", ["SR"] = "SH", ["HR"] = "SH", ["BS"] = "SH",
    };

    /// As "ru"; empty when the system names none.
    public static string SystemLanguage => SystemLocale.Split('-')[0];

    /// Published for Linux the game has no library that knows the system's language, and looks where that would.
    static string SystemLocale => CultureInfo.CurrentUICulture.Name is { Length: > 0 } known ? known
        : LocaleOf(Environment.GetEnvironmentVariable("LC_ALL"), Environment.GetEnvironmentVariable("LC_MESSAGES"), Environment.GetEnvironmentVariable("LANG"));

    /// "ru-RU" of "ru_RU.UTF-8": the first that is set counts.
    public static string LocaleOf(params ReadOnlySpan<string?> settings)
    {
        foreach (var setting in settings)
            if (setting is { Length: > 0 })
                return setting.Split('.', '@')[0] is var name and not ("C" or "POSIX") ? name.Replace('_', '-') : "";
        return "";
    }

    /// Two capital letters; "EN" for a language that the server doesn't know.
    public static string Get2LetterISOCodeFromSystemLanguage(string? system = null)
    {
        system ??= SystemLocale;
        var code = system.Split('-')[0].ToUpperInvariant();
        // Chinese with a script or country is another language to the server.
        return code == "ZH" && system.Length > 2 ? "EN"
            : Others.TryGetValue(code, out var other) ? other
            : Codes.Contains(code) ? code : "EN";
    }
}
