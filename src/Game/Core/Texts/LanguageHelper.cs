using System.Globalization;

namespace Cloudlift.Game;

/// The system's language as the server knows it.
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

    /// Two capital letters; "EN" for a language that the server doesn't know.
    public static string Get2LetterISOCodeFromSystemLanguage(CultureInfo? system = null)
    {
        system ??= CultureInfo.CurrentUICulture;
        var code = system.TwoLetterISOLanguageName.ToUpperInvariant();
        // Chinese with a script or country is another language to the server.
        return code == "ZH" && system.Name.Length > 2 ? "EN"
            : Others.TryGetValue(code, out var other) ? other
            : Codes.Contains(code) ? code : "EN";
    }
}
