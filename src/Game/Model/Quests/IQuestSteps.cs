namespace Cloudlift.Game.Model;

/// What the quests decide, carried out as transactions. A mistake in one step of the story is logged, and must not keep
/// the player from all the others.
public interface IQuestSteps
{
    void Start(int questId, bool isFirstOfEpisode);
    void Complete(int questId);
    void CompleteTask(int questId, int taskId);
    void Navigate(int questId);
}
