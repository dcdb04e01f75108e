namespace Cloudlift.Game;

/// Takes the events of the map for the statistics.
public interface IExplorationAnalyticsController
{
    /// Answers the event's time stamp, 0 when nobody wants it.
    long ExplorationEvent<T>(T data);
}

/// Something was bought with what the player holds. TsGet in Unix milliseconds of the server's clock.
public readonly record struct AnalyticResourceBuy(int PurchaseId, long TsGet);
