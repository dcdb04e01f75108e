/*
 * Writes events as LogCommands into the journal. Most calls build theirs with CreateData, which
 * stamps the time, then add their own values and hand it to SendEvent, which fills in what is
 * missing. Map, tutorial and technical events are built by the two helpers, which get CreateData
 * as a delegate, and go through Send. The injected fields have to be filled before the first call.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Analytics;

/// Puts every event into the journal, so that it reaches the game's server with what the player did.
public sealed class TidemarkAnalyticTarget : AnalyticTargetBase
{
    [Inject] readonly IPlayer player = null!;
    [Inject] readonly ICommandStorage journal = null!;
    [Inject] readonly TimeProvider clock = null!;
    [Inject] readonly Device device = null!;
    [Inject] readonly ILocalizationController localization = null!;
    [Inject] readonly AttributionBridge attribution = null!;

    protected override void SendEvent(AnalyticData data)
    {
        // The defaults are added only where the name is missing, since AddParam throws on a second
        // one. The login brings its own "uid" and "event"; an event of type
        // "internetConnectionUpdate" has neither, and gets 0 and its type.
        if (!data.HasParam("uid"))
            data.AddParam("uid", 0);
        if (!data.HasParam("event"))
            data.AddParam("event", data.EventType);
        journal.AddCommand(new LogCommand(data.ToJson()));
    }

    /// <summary>
    /// The base version is not called, so "timestamp" and "platform" are not in these events. A
    /// tick is 100 nanoseconds: one second is 10,000,000 ticks and becomes 1,000,000. The value has
    /// to stay a long, because GetTs reads any other type as 0.
    /// </summary>
    protected override void AddServiceInformation(AnalyticData data) =>
        data.AddParam("ts", (clock.GetUtcNow() - DateTimeOffset.UnixEpoch).Ticks / TimeSpan.TicksPerMicrosecond);

    public override void OnApplicationExit(LifetimeTimers timers) => SendEvent(CreateData("OnApplicationExit")
        .AddParam("event", "mobileSession").AddParam("secondsFg", timers.FgTime).AddParam("secondsBg", timers.BgTime));

    public override void OnModelLoaded(ModelLoadedData data)
    {
        // The match-3 number is sent one lower, but not below zero: 5 becomes 4, and both 1 and 0
        // become 0.
        var login = CreateData("OnLogin")
            .AddParam("deviceWidth", device.Width).AddParam("deviceHeight", device.Height).AddParam("deviceRam", device.Ram)
            .AddParam("deviceName", device.Name)
            .AddParam("deviceFirmwareLanguage", LanguageHelper.Get2LetterISOCodeFromSystemLanguage().ToLowerInvariant())
            .AddParam("gameVersion", Device.GameVersion).AddParam("deviceId", device.Id).AddParam("deviceOsVersion", device.OsVersion)
            .AddParam("gameLanguage", localization.CurrentLocale)
            .AddParam("match3Id", Math.Max(0, data.Match3Id - 1)).AddParam("level", data.QuestId)
            .AddParam("starsValue", data.StarsValue).AddParam("goldValue", data.GoldValue).AddParam("lifesValue", data.LifesValue)
            .AddParam("statusOnline", data.OnlineStatus).AddParam("uid", data.Uid).AddParam("event", ".client.login")
            .AddParam("lastCompletedQuest", player.LastCompleteQuest).AddParam("androidId", device.Id);
        // Adid is empty until a conversion report with an "ad_id" has come; the value is then left
        // out rather than sent empty.
        if (!string.IsNullOrWhiteSpace(attribution.Adid))
            login.AddParam("gpsAdid", attribution.Adid);
        SendEvent(login);
    }

    public override void OnResourceBuy(ResourceBuyData data) => SendEvent(CreateData("resourceBuy").AddParam("purchaseId", data.PurchaseId));

    /// <summary>
    /// Comes ready built from AttributionBridge, without "ts"; SendEvent still adds "uid" and
    /// "event" to it.
    /// </summary>
    public override void OnAttribution(AnalyticData data) => SendEvent(data);

    public override void OnConnectionStateChanged(bool isOnline)
    {
        var data = CreateData("internetConnectionUpdate").AddParam("connectionType", isOnline ? "online" : "offline");
        // Logged before SendEvent, so the line lacks the "uid" and "event" that the journal gets.
        Log.Info($"OnConnectionStateChanged called {data.ToJson().ToJsonString()}");
        SendEvent(data);
    }

    public override void OnM3MovesBuy(M3MovesBuyData data) => SendEvent(CreateData("missionMovesBuy")
        .AddParam("missionId", data.MissionId).AddParam("stepsSpend", data.StepsSpend)
        .AddParam("goal1", data.Goal_1).AddParam("goal2", data.Goal_2).AddParam("goal3", data.Goal_3).AddParam("identId", data.IdentId));

    /// <summary>
    /// The helper calls CreateData only for a kind it knows; for others it gives null, and Send
    /// answers 0 without touching the journal.
    /// </summary>
    public override long ExplorationEvent<T>(T data) => Send(AnalyticEventHelper.ExplorationEvent(data, CreateData));
    public override void TutorialEvent<T>(T data) => Send(AnalyticsTutorHelper.AnalyticsEvent(data, CreateData));
    public override void TechEvent<T>(T data) => Send(AnalyticsTutorHelper.AnalyticsEvent(data, CreateData));

    /// Answers the event's time stamp, 0 when nobody knew how to build one.
    long Send(AnalyticData? data)
    {
        if (data is null)
            return 0;
        SendEvent(data);
        return data.GetTs;
    }
}
