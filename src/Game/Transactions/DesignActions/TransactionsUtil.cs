using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Params = System.Collections.Generic.IReadOnlyDictionary<string, object?>;

namespace Cloudlift.Game.Transactions;

/// Every name by which the design can make something happen. What changes the player's state is added here;
/// what is only seen or heard, in ScriptedSteps. The check of the design tables learns of it by itself.
public static class TransactionsUtil
{
    /// The context is the id of the map object (ObjectId) or task (int) whose action it is.
    delegate BaseTransaction Factory(Params parameters, object? context);

    /// Some actions go by the kind of the map object that they belong to: the design writes "nextState".
    static readonly Dictionary<string, Factory?> ByName = new()
    {
        ["nextState_SimpleItem"] = (p, context) => NextStateTransaction.Create(MapItemType.SimpleItem, p, context),
        ["nextState_QuestItem"] = (p, context) => NextStateTransaction.Create(MapItemType.QuestItem, p, context),
        ["nextState_QuestDecorItem"] = (p, context) => NextStateTransaction.Create(MapItemType.QuestDecorItem, p, context),
        ["deleteItem_SimpleItem"] = (p, context) => DeleteItemTransaction.Create(MapItemType.SimpleItem, p, context),
        ["deleteItem_QuestItem"] = (p, context) => DeleteItemTransaction.Create(MapItemType.QuestItem, p, context),
        ["deleteItem_QuestDecorItem"] = (p, context) => DeleteItemTransaction.Create(MapItemType.QuestDecorItem, p, context),
        ["setState_QuestItem"] = (p, _) => SetStateTransaction.Create(p),
        ["metaChange"] = (p, _) => MetaChangeTransaction.Create(p),

        ["entryRemoveClouds"] = (p, _) => EntryPointTransaction.Create(isUnlock: false, p),
        ["entryUnlock"] = (p, _) => EntryPointTransaction.Create(isUnlock: true, p),
        ["gameLevel"] = (p, _) => LevelTransaction.Create(p),
        ["episode"] = (p, _) => EpisodeTransaction.Create(p),

        ["setGroup"] = (p, _) => SetGroupTransaction.Create(p),
        ["npcSetState"] = (p, _) => NpcSetStateTransaction.Create(p),

        ["actionsContainer"] = (p, _) => ActionsContainerTransaction.Create(p),
        ["part"] = (p, _) => ActionContainerPart.Create(p),

        ["tutorialStateChange"] = (p, _) => TutorialRaiseStateTransaction.Create(p),
        ["tutorialComplete"] = (p, _) => TutorialCompleteTransaction.Create(p),

        // Known, but nothing comes of them in design tables.
        ["setState_QuestDecorItem"] = null,
        ["showRoute"] = null,
        ["showQuestRoute"] = null,
        ["showEpisodeReward"] = null,
    };

    public static bool ContainsName(string name) => ByName.ContainsKey(name) || ScriptedSteps.ByName.ContainsKey(name);

    /// What may stand in the design tables.
    public static IEnumerable<string> DesignNames =>
        ByName.Where(action => action.Value != null).Select(action => action.Key.Split('_')[0]).Distinct().Concat(ScriptedSteps.ByName.Keys);

    /// None when the action does nothing, or its parameters are wrong, which is logged.
    public static BaseTransaction? CreateTransactionByName(string name, Params parameters, object? context)
    {
        try
        {
            return ScriptedSteps.ByName.TryGetValue(name, out var step)
                ? new PureTransaction(step(parameters), name)
                : ByName[name]?.Invoke(parameters, context);
        }
        catch (Exception failure) when (failure is FormatException or ArgumentException or OverflowException or InvalidCastException)
        {
            Log.Error($"Left out is the action \"{name}\": {failure.Message}");
            return null;
        }
    }
}
