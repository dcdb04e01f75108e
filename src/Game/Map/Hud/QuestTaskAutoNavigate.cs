using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Hud;

/// Whenever a task has got on, such as a building that can be paid now, or gives way to the next one, the camera shows where,
/// and its quest says what to do.
public sealed class QuestTaskAutoNavigate : Component
{
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;
    [Inject] readonly IActionContainer visualQueue = null!;
    [Inject] readonly QuestPanelView questPanel = null!;
    [Inject] readonly RewardParticlesController rewards = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject] readonly GuiVisualBlockController guiVisualBlock = null!;

    IReadOnlyList<TaskProgress> before = [];

    protected override void Created() => questController.OnTaskChanged += AutoNavigate;
    protected override void Destroyed() => questController.OnTaskChanged -= AutoNavigate;

    void AutoNavigate(IReadOnlyList<TaskProgress> changed, IReadOnlyList<TaskProgress> unfinished)
    {
        var done = before.Where(task => !unfinished.Any(other => other.TaskId == task.TaskId)).Select(task => task.QuestId);
        var quest = changed.Select(task => task.QuestId).Concat(done.Intersect(unfinished.Select(task => task.QuestId))).FirstOrDefault();
        before = unfinished;
        if (quest > 0)
            Run(Navigate(quest));
    }

    /// When the player has seen what they got and all that the story had to show, no puzzle has the map, and the quest is still there.
    IEnumerator<Wait> Navigate(int questId)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.While(() => rewards.HasFlights || visualActions.HasActiveActions || visualQueue.HasData || !guiVisualBlock.IsVisible.Value);
        if (questController.ActiveQuests.FirstOrDefault(quest => quest.QuestId == questId) is not { CurrentTask: var task }
            || libQuests.GetTaskInfo(questId, task.TaskId) is not { EndRequirement: { IsEmpty: false } goal })
            yield break;
        visualQueue.AddVisualData(new AutoNavigateActionData(goal) { Creator = nameof(QuestTaskAutoNavigate) }, instant: false);
        questPanel.ShowHint(questId);
    }
}
