using System.Globalization;
using Cloudlift.Engine.Assets;

namespace Cloudlift.Game;

/// Who the player is for the server, and when this device last heard from it. Kept on the device, apart from the save.
public interface IPlayerSettings
{
    /// Signs what is sent. Empty before the server has given one.
    string AuthToken { get; set; }

    /// 0 before the server knows the player.
    int UserId { get; set; }

    /// The last answer of the server, in Unix seconds of the device's clock. Now, when there was none.
    int LastSyncTS { get; set; }

    /// When the game was last brought to the front or put behind another window, and how long it was there by then, in milliseconds.
    long ForegroundTimeStart { get; set; }
    long BackgroundTimeStart { get; set; }
    long bgTimeMilisec { get; set; }
    long fgTimeMilisec { get; set; }

    /// Texts and design tables are those to play with: what the player does may be sent.
    bool ApplicationReady { get; set; }
}

public sealed class PlayerSettings(Preferences preferences, Folder data, TimeProvider clock) : IPlayerSettings
{
    readonly SecretText token = new(data, "identity/token"), user = new(data, "identity/user");

    public string AuthToken { get => token.Value; set => token.Value = value; }

    /// Kept twice: a player whose preferences are lost would be registered anew, and be given a newcomer's state by the server.
    public int UserId
    {
        get => preferences.GetInt("PlayerId") is var id and not 0 ? id : int.TryParse(user.Value, CultureInfo.InvariantCulture, out id) ? id : 0;
        set
        {
            user.Value = value.ToString(CultureInfo.InvariantCulture);
            Keep("PlayerId", value);
        }
    }

    public int LastSyncTS
    {
        get => preferences.GetInt(nameof(LastSyncTS), (int)clock.GetUtcNow().ToUnixTimeSeconds());
        set
        {
            // Every few seconds: saved with the others. But a game that is always killed must not seem to have been alone for days.
            var isNews = !preferences.Has(nameof(LastSyncTS)) || Math.Abs((long)value - LastSyncTS) > 3600;
            preferences.Set(nameof(LastSyncTS), value);
            if (isNews)
                preferences.Save();
        }
    }

    public long ForegroundTimeStart { get => GetLong(nameof(ForegroundTimeStart)); set => SetLong(nameof(ForegroundTimeStart), value); }
    public long BackgroundTimeStart { get => GetLong(nameof(BackgroundTimeStart)); set => SetLong(nameof(BackgroundTimeStart), value); }
    public long bgTimeMilisec { get => GetLong(nameof(bgTimeMilisec)); set => SetLong(nameof(bgTimeMilisec), value); }
    public long fgTimeMilisec { get => GetLong(nameof(fgTimeMilisec)); set => SetLong(nameof(fgTimeMilisec), value); }

    public bool ApplicationReady { get; set; }

    void Keep(string key, int value)
    {
        preferences.Set(key, value);
        preferences.Save();
    }

    long GetLong(string key) => long.TryParse(preferences.GetText(key), CultureInfo.InvariantCulture, out var value) ? value : 0;
    void SetLong(string key, long value) => preferences.Set(key, value.ToString(CultureInfo.InvariantCulture));
}
