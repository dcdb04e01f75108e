using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Analytics;

/// Takes whatever happens to the player, for the statistics. Telling it never fails, and never changes the game.
public interface IAnalyticsController : IExplorationAnalyticsController, ITutorialAnalyticsController, ITechAnalyticsController
{
    void OnApplicationStart();
    void OnApplicationExit(LifetimeTimers timers);

    /// The player comes to a level of the map.
    void OnEnterExploration(int levelId);

    /// The game begins without the server, in this state.
    void OnModelLoaded(ModelLoadedData data);

    void OnResourceBuy(ResourceBuyData data);

    /// It has become known where the player heard of the game.
    void OnAttribution(AnalyticData data);

    void OnConnectionStateChanged(bool isOnline);
    void OnM3MovesBuy(M3MovesBuyData data);
}

/// Whole seconds in front of the player and behind other windows.
public readonly record struct LifetimeTimers(int FgTime, int BgTime)
{
    public static LifetimeTimers FromMilliseconds(long foreground, long background) => new((int)(foreground / 1000), (int)(background / 1000));
}

public sealed record ModelLoadedData(int QuestId, int Match3Id, int StarsValue, int GoldValue, int LifesValue, int Uid, bool OnlineStatus);

public readonly record struct ResourceBuyData(int PurchaseId);
