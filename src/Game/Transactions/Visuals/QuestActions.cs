namespace Cloudlift.Game.Transactions;

/// A quest is done. BeforeFirst is played before the very first quest begins.
public sealed record CompleteQuestActionData(int QuestId) : ActionDataBase(VisualActionType.CompleteQuest, BlocksTouch: true)
{
    public const int BeforeFirst = -1;
}

/// The scene that begins an episode has been played: call ResetFirstEpisodeQuest.
public sealed record ResetFirstQuestActionData() : ActionDataBase(VisualActionType.ResetFirstQuest);

/// The quest panel shows what has changed.
public sealed record QuestPanelActionData() : ActionDataBase(VisualActionType.QuestPanel);
