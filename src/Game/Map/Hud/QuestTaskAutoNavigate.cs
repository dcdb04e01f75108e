using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Npcs;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Hud;

/// Whenever a task has got on, such as a building that can be paid now, the camera shows where, and its quest says what to do.
/// So it does for the next task of a quest.
public sealed class QuestTaskAutoNavigate : Component
{
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;
    [Inject] readonly IActionContainer visualQueue = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject] readonly QuestPanelView questPanel = null!;
    [Inject] readonly RewardParticlesController rewards = null!;
    [Inject] readonly InteractionQueue errands = null!;
    [Inject] readonly MasterCameraController camera = null!;
    [Inject] readonly PopUpCanvasController popUps = null!;

    readonly Dictionary<int, int> currentTasks = []; // by quest
    readonly HashSet<int> leading = []; // quests that have got on, until the player is free to look

    bool IsStoryPlaying => visualQueue.HasData || visualActions.HasActiveActions || rewards.HasFlights;
    bool IsPlayerBusy => !errands.IsEmpty || errands.IsServing || popUps.SelectedPopUp is not null || camera.CurrentHandlerType != CameraHandlerType.None;

    protected override void Created() => questController.OnTaskChanged += AutoNavigate;
    protected override void Destroyed() => questController.OnTaskChanged -= AutoNavigate;

    void AutoNavigate(IReadOnlyList<TaskProgress> changed, IReadOnlyList<TaskProgress> unfinished)
    {
        var next = FindNextTask();
        var questId = changed.Count > 0 ? changed[0].QuestId : next;
        if (questId != 0 && leading.Add(questId))
            Run(Navigate(questId));
    }

    /// The quest that has come to another of its tasks, if any.
    int FindNextTask()
    {
        var found = 0;
        foreach (var quest in questController.ActiveQuests)
        {
            var task = quest.CurrentTask.TaskId;
            if (currentTasks.TryGetValue(quest.QuestId, out var before) && before != task && task != 0)
                found = quest.QuestId;
            currentTasks[quest.QuestId] = task;
        }
        return found;
    }

    /// When the player has seen what they got and all that came of it, and the quest is still there. Whoever has more in hand only reads it.
    IEnumerator<Wait> Navigate(int questId)
    {
        yield return Wait.EndOfFrame;
        yield return Wait.While(() => IsStoryPlaying);
        leading.Remove(questId);
        if (questController.ActiveQuests.FirstOrDefault(quest => quest.QuestId == questId) is not { CurrentTask: var task } || libQuests.GetTaskInfo(questId, task.TaskId) is not { EndRequirement: { IsEmpty: false } goal })
            yield break;
        if (!IsPlayerBusy)
            visualQueue.AddVisualData(new AutoNavigateActionData(goal) { Creator = nameof(QuestTaskAutoNavigate) }, instant: true);
        questPanel.ShowHint(questId);
    }
}
