using System.Globalization;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game;

/// The texts of the player's language, by key.
public interface ILocalization
{
    /// The language or its texts have changed.
    event Action? OnUpdated;

    string this[string key] => Translate(key);

    /// The key itself where there is no text.
    string Translate(string key);

    /// "{0}", "{1}" and so on in the text stand for the arguments. Where they are written wrongly the text shows as it is.
    string TranslateFormat(string key, params object[] arguments)
    {
        var text = Translate(key);
        try
        {
            return string.Format(text, arguments);
        }
        catch (FormatException)
        {
            Log.Error($"[Localization] \"{key}\" has a wrong placeholder: {text}");
            return text;
        }
    }

    bool HasIdent(string key);

    /// As players read it: 1,240 or 1 240. Nothing in it breaks a line.
    string Number(int amount) => amount.ToString("N0", CultureInfo.InvariantCulture);
}
