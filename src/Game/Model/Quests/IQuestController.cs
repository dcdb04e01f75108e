using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

public enum QuestState
{
    None = -1, // not of the current episode
    Available = 0,
    Pending = 1, // about to start
    Active = 2,
    Completed = 3,
}

/// The quests of the current episode. At most three run at a time.
public interface IQuestController
{
    event Action? OnActiveQuestChanged;

    /// The unfinished tasks that changed, and all unfinished ones.
    event Action<IReadOnlyList<TaskProgress>, IReadOnlyList<TaskProgress>>? OnTaskChanged;

    /// The map is ready for the quests.
    void Init();

    IReadOnlyList<ActiveQuest> ActiveQuests { get; }
    QuestState GetQuestState(int questId);
    bool IsQuestComplete(int questId);

    /// The first active quest with a task that asks for something the visitor agrees to, or -1.
    int GetQuestForRequirement(IRequirementVisitor visitor);

    /// From the choice of an episode's first quest until its scene has been played.
    bool StartFirstEpisodeQuest { get; }
    void ResetFirstEpisodeQuest();
    bool IsQuestVisibleInPanel(int questId);

    void OnInventoryChange();
    void OnMapChange();
    void OnLevelChange();
    void OnChapterChange(VisitorCase<int> episode);
}

/// For transactions only.
public interface IQuestControllerInternal : IQuestController
{
    void OnQuestStart(int questId);
    void OnQuestCompleted(int questId);

    /// Quests aren't looked at while this is off; turning it on looks at them at once.
    /// Who turns it off turns it on again, also on failure.
    void EnableCheckQuests(bool isEnabled);
}
