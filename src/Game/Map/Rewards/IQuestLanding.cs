namespace Cloudlift.Game.Map.Rewards;

/// The quest panel, for those who send something there.
public interface IQuestLanding
{
    bool HasMarker(int questId);

    /// A new quest that somebody has just spoken of. The marker is the panel's from now on.
    void ShowNewQuestMoveFromDialog(QuestMarkerView marker, float seconds);
}
