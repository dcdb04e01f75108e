using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Model;

/// Switches that hold until the game ends, for whoever has the model alone. What the player has chosen is kept elsewhere:
/// SoundController, MusicController and ILocalizationController know it, and the server is told what they say.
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
        get => localization ??= LanguageHelper.SystemLanguage == "ru" ? "ru" : "en";
        set => Change(ref localization, value);
    }

    void Change<T>(ref T setting, T value)
    {
        setting = value;
        OnChange.Tell();
    }
}
