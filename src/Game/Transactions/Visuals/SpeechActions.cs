namespace Cloudlift.Game.Transactions;

/// A conversation: design dialogs one after another. Neighbours in the queue have been joined into one.
public sealed record TalkDialogActionData(int[] DialogIds, bool RotateActors = true) : ActionDataBase(VisualActionType.TalkDialog)
{
    public TalkDialogActionData(int dialogId, bool rotateActors = true) : this([dialogId], rotateActors) { }

    public int[] DialogIds { get; internal set; } = DialogIds;
}

/// The first line of a design dialog as a bubble over the player.
public sealed record HintActionData(int DialogId) : ActionDataBase(VisualActionType.Hint);

/// A bubble over the player that says why something can't be done. BlockerLocId is the key of its text.
public sealed record ShowBlockActionData(string BlockerLocId) : ActionDataBase(VisualActionType.BlockDialog);

/// A text bubble over whatever BubbleTarget says: all objects with the library id LibId, the character NPCId, or the player.
/// Ident is the key of its text, Time in seconds.
public sealed record ShowTextBubbleActionData(string Ident, ShowTextBubbleActionData.BubbleTargetType BubbleTarget, int LibId, string NPCId, float Time)
    : ActionDataBase(VisualActionType.TextBubble, BlocksTouch: true)
{
    public enum BubbleTargetType { QuestItem, QuestDecor, NPC, Player }
}
