namespace Cloudlift.Game;

/// The texts of the player's language, by key.
public interface ILocalization
{
    /// The language or its texts have changed.
    event Action? OnUpdated;

    string this[string key] => Translate(key);

    /// The key itself where there is no text.
    string Translate(string key);

    /// "{0}", "{1}" and so on in the text stand for the arguments.
    string TranslateFormat(string key, params object[] arguments) => string.Format(Translate(key), arguments);

    bool HasIdent(string key);
}
