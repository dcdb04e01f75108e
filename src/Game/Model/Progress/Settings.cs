using Cloudlift.Engine.Diagnostics;
using System.Globalization;

namespace Cloudlift.Game.Model;

/// Reported to the server at login. Nothing of it is kept: the player's own switches are in the preferences.
public interface ISettings
{
    event Action? OnChange;

    bool IsMusic { get; set; }
    bool IsSound { get; set; }

    /// "ru" or "en".
    string Localization { get; set; }
}

public sealed class Settings : BaseModel, ISettings
{
    bool isMusic;
    bool isSound;
    string? localization;

    public event Action? OnChange;

    public bool IsMusic { get => isMusic; set => Change(ref isMusic, value); }
    public bool IsSound { get => isSound; set => Change(ref isSound, value); }

    public string Localization
    {
        get => localization ??= CultureInfo.CurrentUICulture.TwoLetterISOLanguageName == "ru" ? "ru" : "en";
        set => Change(ref localization, value);
    }

    void Change<T>(ref T setting, T value)
    {
        setting = value;
        OnChange.Tell();
    }
}
