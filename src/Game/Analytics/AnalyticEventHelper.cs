namespace Cloudlift.Game.Analytics;

/// What happened on the map, as events. The order of the values is the server's.
public static class AnalyticEventHelper
{
    /// Nothing for what the statistics don't know.
    public static AnalyticData? ExplorationEvent<T>(T data, Func<string, AnalyticData> create) => data switch
    {
        AnalyticPuzzleEvent puzzle => create("puzzleAction")
            .AddParam("itemId", puzzle.ItemId).AddParam("steps", puzzle.Steps)
            .AddParam("actionType", puzzle.ActionType).AddParam("time", puzzle.Time)
            .AddParam("event", "puzzleAction"),
        AnalyticUIEvent window => create("DialogShow")
            .AddParam("source", window.Source)
            .AddParam("questId", window.QuestId).AddParam("dialogId", window.DialogId).AddParam("timeSpend", window.TimeSpend)
            .AddParam("actionType", window.ActionType).AddParam("dialogType", window.DialogType)
            .AddParam("event", "dialogShow"),
        AnalyticDialogPhrase phrase => create("dialogPhraseShow")
            .AddParam("questId", phrase.QuestId).AddParam("dialogId", phrase.DialogId)
            .AddParam("timeSpend", phrase.TimeSpend).AddParam("phraseId", phrase.PhraseId)
            .AddParam("event", "dialogPhraseShow"),
        AnalyticResourceBuy purchase => create("resourceBuy")
            .AddParam("purchaseId", purchase.PurchaseId).AddParam("tsGet", purchase.TsGet)
            .AddParam("event", "resourceBuy"),
        _ => null,
    };
}
