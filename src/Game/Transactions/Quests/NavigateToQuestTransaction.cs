namespace Cloudlift.Game.Transactions;

/// Leads the camera to what a quest asks for.
public sealed class NavigateToQuestTransaction : BaseTransaction
{
    int questId;

    public static NavigateToQuestTransaction Create(int questId) => new() { questId = questId };

    protected internal override bool IsValid() => questId > 0;

    protected internal override void ClassSpecificExecute() { }
}
