using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Hud;

/// Whenever a task has got on, such as a building that can be paid now, the camera shows where, and its quest says what to do.
public sealed class QuestTaskAutoNavigate : Component
{
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;
    [Inject] readonly IActionContainer visualQueue = null!;
    [Inject] readonly QuestPanelView questPanel = null!;
    [Inject] readonly RewardParticlesController rewards = null!;

    protected override void Created() => questController.OnTaskChanged += AutoNavigate;
    protected override void Destroyed() => questController.OnTaskChanged -= AutoNavigate;

    void AutoNavigate(IReadOnlyList<TaskProgress> changed, IReadOnlyList<TaskProgress> unfinished)
    {
        if (changed.Count > 0)
            Run(Navigate(changed[0].QuestId));
    }

    /// When the player has seen what they got, and the quest is still there after all that the change has led to.
    IEnumerator<Wait> Navigate(int questId)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.While(() => rewards.HasFlights || visualQueue.TryGetActionData(VisualActionType.ShowReward, out _));
        if (questController.ActiveQuests.FirstOrDefault(quest => quest.QuestId == questId) is not { CurrentTask: var task } || libQuests.GetTaskInfo(questId, task.TaskId) is not { EndRequirement: { IsEmpty: false } goal })
            yield break;
        visualQueue.AddVisualData(new AutoNavigateActionData(goal) { Creator = nameof(QuestTaskAutoNavigate) }, instant: true);
        questPanel.ShowHint(questId);
    }
}
