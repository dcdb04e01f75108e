/*
 * Signs the player in as a routine that waits on the network without blocking the game. SignIn
 * first registers a player whose UserId is still 0; Register stores the token and id that come
 * back, and a failure there ends the routine before any login. Login then reports the device and
 * the player's state, and SetClock takes the server's time from the answer, which also decides
 * whether the sign-in counts. The outcome is left in IsSignedIn and IsRefused, to be read once the
 * routine has ended.
 */
using System.Globalization;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Events;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game.Analytics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Network;

/// Makes the player known to the server, once, and tells it at every start that they are here.
public sealed class Account : Component
{
    [Inject] readonly INetworkCommand network = null!;
    [Inject] readonly IPlayerSettings settings = null!;
    [Inject] readonly CommandTimer clock = null!;
    [Inject] readonly Device device = null!;
    [Inject] readonly ILocalizationController localization = null!;
    [Inject] readonly IMission mission = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly IPlayer player = null!;
    [Inject] readonly MobileAnalyticsInit mobileAnalytics = null!;
    [Inject(Optional = true)] readonly SoundController? sound = null;
    [Inject(Optional = true)] readonly MusicController? music = null;

    /// <summary>
    /// Held in a field and not in the routine, so that a second SignIn waits for the same request.
    /// It is cleared once answered, so after a failed registration the next SignIn asks anew.
    /// </summary>
    Task<ServerReply>? registration;

    public bool IsSignedIn { get; private set; }

    /// The server has answered and doesn't know this player, or no longer: a connection alone won't help them.
    public bool IsRefused { get; private set; }

    /// IsSignedIn tells afterwards how it went.
    public IEnumerator<Wait> SignIn()
    {
        // Both stay false if registration fails, since the routine ends before either is set.
        IsSignedIn = IsRefused = false;
        if (settings.UserId == 0)
        {
            // A start that was cut off may have asked already: nobody is registered twice.
            var asked = registration ??= network.SendNoCnt("registration", ("gameVersion", Device.GameVersion), ("gameLanguage", localization.CurrentLocale));
            yield return Wait.Until(() => asked.IsCompleted);
            registration = null;
            if (!Register(asked.Result))
                yield break;
        }
        mobileAnalytics.SetUserId(settings.UserId.ToString(CultureInfo.InvariantCulture));
        var login = Login();
        yield return Wait.Until(() => login.IsCompleted);
        IsSignedIn = SetClock(login.Result);
        // A JSON object without a usable date means that the server did answer, and so refused.
        // After any other failure IsRefused stays false.
        IsRefused = !IsSignedIn && login.Result.Document.IsObject;
    }

    bool Register(ServerReply reply)
    {
        var (id, key) = (reply.Result["userId"].AsInt(), reply.Result["authKey"].AsNodeText());
        // An id of 0 means "not registered" to SignIn, and BatchSender sends nothing for ids below
        // 1, so only positive ones are stored.
        if (reply.IsError || id <= 0)
        {
            Log.Error("[Init] The server has not registered the player");
            return false;
        }
        settings.AuthToken = key; // first: an id without its token would be of no use
        settings.UserId = id;
        Log.Info($"[USER REGISTER] UserId is {id}");
        return true;
    }

    /// <summary>
    /// The state is read at the moment of the call, after registration. A missing sound or music
    /// controller is reported as 0, like one switched off.
    /// </summary>
    Task<ServerReply> Login() => network.SendJson("login",
        ("deviceWidth", device.Width),
        ("deviceHeight", device.Height),
        ("deviceRam", device.Ram),
        ("deviceName", device.Name),
        ("deviceId", device.Id),
        ("deviceFirmwareLanguage", LanguageHelper.Get2LetterISOCodeFromSystemLanguage().ToLowerInvariant()),
        ("gameVersion", Device.GameVersion),
        ("deviceOsVersion", device.OsVersion),
        ("gameLanguage", localization.CurrentLocale),
        ("match3Id", mission.MissionId - 1),
        ("starsValue", payable.GetItemAmount(Reward.EnergyId)),
        ("goldValue", payable.GetItemAmount(Reward.GoldId)),
        ("lifesValue", payable.GetItemAmount(Reward.HeartsId)),
        ("statusOnline", 1),
        ("sound", sound?.IsSoundEnabled() == true ? 1 : 0),
        ("music", music?.IsMusicEnabled() == true ? 1 : 0),
        ("notifications", 0),
        ("lastCompletedQuest", player.LastCompleteQuest));

    /// An answer without the time is no greeting.
    bool SetClock(ServerReply reply)
    {
        // The bounds are exclusive and also keep out NaN. They hold the product below 1e14, which
        // fits a long: 1700000000.5 seconds become 1700000000500 milliseconds.
        if (!double.TryParse(reply.Document["date"].AsNodeText(), CultureInfo.InvariantCulture, out var seconds) || seconds is not (> 0 and < 1e11))
        {
            Log.Error("[Init] The server doesn't let the player in");
            return false;
        }
        clock.SetDelta((long)(seconds * 1000));
        return true;
    }
}
