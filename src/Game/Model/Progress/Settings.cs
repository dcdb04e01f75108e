namespace Cloudlift.Game.Model;

/// Reported to the server at login. Nothing of it is kept: the player's own switches are in the preferences.
public interface ISettings
{
    event Action? OnChange;

    bool IsMusic { get; set; }
    bool IsSound { get; set; }

    /// There is no such login: always false.
    bool IsSocialLogin { get; set; }
    bool IsPlatformLogin { get; set; }

    /// "ru" or "en".
    string Localization { get; set; }
}
