using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Map.Windows.Building;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.Hud;

/// Keeps the quest panel up to date, and leads to what a quest asks for when its marker is tapped.
public sealed class QuestPanelController : Component
{
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly LibQuestItems libQuests = null!;
    [Inject] readonly IActionContainer visualQueue = null!;
    [Inject] readonly GUIController gui = null!;
    [Inject] readonly QuestMissClickController missClicks = null!;
    [Inject] readonly TargetDataSource targets = null!;
    [Inject] readonly IDialogsController dialogs = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject(Optional = true)] readonly IPreloaderController? preloader = null;
    [Inject(Optional = true)] readonly ITechAnalyticsController? analytics = null;

    Routine? change;

    public QuestPanelView View { get; } = new();

    internal SceneObject BuildPanel() => View.Build(HandleMarkerClick);

    /// As soon as the player has seen what has changed, and once for all who ask until then.
    public void ChangeQuestPanel()
    {
        if (change is not { IsRunning: true })
            change = Run(Update());
    }

    IEnumerator<Wait> Update()
    {
        yield return Wait.Frame;
        yield return Wait.While(() => IsAhead);
        View.UpdateQuestPanel(GetQuestsInfo());
    }

    /// A scene or a talk has yet to be seen, things of the map have yet to become what the quests count already, or a quest that is done has yet to be celebrated.
    bool IsAhead => visualQueue.HasSceneAhead || visualActions.ActionContainerIsRunning || !View.LockFromPause && (visualActions is { BlocksQuestMarkers: true, NeedsHud: false }
        || visualQueue.Waiting.Any(next => next is CompleteQuestActionData or TalkDialogActionData
            or MapItemNextStateActionData or MapItemSetStateActionData or MapItemDeleteActionData));

    IEnumerable<QuestInfo> GetQuestsInfo()
    {
        foreach (var quest in questController.ActiveQuests)
            if (quest.ShowInPanel && libQuests[quest.QuestId] is { } design)
                yield return QuestInfo.Create(design, quest);
    }

    protected override void Started()
    {
        questController.OnTaskChanged += ChangeQuestPanel;
        questController.OnActiveQuestChanged += ChangeQuestPanel;
        gui.OnGUIActivityUpdated += PlayOrPause;
        visualActions.OnVisualActionFinish += PlayWhenAllIsTold;
        missClicks.RunSimpleHint += View.SimpleHint;
        missClicks.RunAdvancedHint += View.AdvancedHint;
        // Behind the curtain nobody sees how the quests come in.
        if (preloader is { IsPreloaderActive: true })
        {
            View.Pause();
            preloader.OnPreloadToMapEnd += ShowActiveQuestInfo;
        }
        ChangeQuestPanel();
    }

    protected override void Destroyed()
    {
        questController.OnTaskChanged -= ChangeQuestPanel;
        questController.OnActiveQuestChanged -= ChangeQuestPanel;
        gui.OnGUIActivityUpdated -= PlayOrPause;
        visualActions.OnVisualActionFinish -= PlayWhenAllIsTold;
        if (preloader != null)
            preloader.OnPreloadToMapEnd -= ShowActiveQuestInfo;
    }

    void ChangeQuestPanel(IReadOnlyList<TaskProgress> changed, IReadOnlyList<TaskProgress> unfinished) => ChangeQuestPanel();

    void ShowActiveQuestInfo()
    {
        preloader!.OnPreloadToMapEnd -= ShowActiveQuestInfo;
        View.ShowQuestInfo();
        PlayOrPause();
    }

    void PlayOrPause()
    {
        if (gui.GUIActive)
            View.Play();
        else
            View.Pause();
    }

    /// Quests that come without a word were kept back for one.
    void PlayWhenAllIsTold()
    {
        if (!visualActions.HasActiveActions && !visualQueue.HasData)
            PlayOrPause();
    }

    void HandleMarkerClick(QuestMarkerView marker)
    {
        missClicks.Reset();
        visualQueue.AddVisualData(new ShowQuestRouteActionData(marker.QuestId, AutoNavigate: false) { Creator = nameof(QuestPanelController) }, instant: true);
        if (questController.ActiveQuests.FirstOrDefault(quest => quest.QuestId == marker.QuestId) is { CurrentTask: var task }
            && libQuests.GetTaskInfo(task.QuestId, task.TaskId) is { EndRequirement: var goal })
            // What can't be reached yet, or is being worked on, is shown instead.
            if (task.IsBuilding && targets.GetTargetsByRequirement(goal) is [{ Controller: { IsAvailable: true, CanInteract: true } building }, ..])
                dialogs.ShowDialogAsync(new BuildingWindow(building), DialogSource.UserInteraction);
            else
                visualQueue.AddVisualData(new AutoNavigateActionData(goal, IsFromPanel: true) { Creator = nameof(QuestPanelController) }, instant: false);
        analytics?.TechEvent(new AnalyticsButtonClick("QuestPanel", $"quest_{marker.QuestId}"));
    }
}
