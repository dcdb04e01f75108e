namespace Cloudlift.Game;

/// Takes the events of the map for the statistics.
public interface IExplorationAnalyticsController
{
    /// Answers the event's time stamp, 0 when nobody wants it.
    long ExplorationEvent<T>(T data);
}

/// Something was bought with what the player holds. TsGet in Unix milliseconds of the server's clock.
public readonly record struct AnalyticResourceBuy(int PurchaseId, long TsGet);

/// A window has appeared or gone.
public readonly record struct AnalyticUIEvent(string Source, int QuestId, int DialogId, int TimeSpend, string ActionType, string DialogType);

/// Something that was said has been read, in so many milliseconds.
public readonly record struct AnalyticDialogPhrase(int QuestId, int DialogId, int TimeSpend, int PhraseId);

/// A puzzle on the map was begun ("start") or solved ("end") in so many milliseconds.
public readonly record struct AnalyticPuzzleEvent(int ItemId, int Steps, string ActionType, int Time);
