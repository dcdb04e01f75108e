using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Targets;

/// Signs over what the active quests ask for, one for each place.
public sealed class TaskMarkersController : Component
{
    /// Seconds. Many requests in a row make one new set of markers.
    const float ShowMarkersDelay = 0.2f;

    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly IActionsContainerModel actionsContainers = null!;
    [Inject] readonly TargetDataSource targets = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject(Optional = true)] readonly RewardParticlesController? rewards = null;
    [Inject(Optional = true)] readonly IDialogsController? dialogs = null;

    readonly Dictionary<Vector2, MarkerController> markers = [];
    Routine? pending;

    /// None of: a window, a scene, an action that wants the map for itself, something arriving that a quest was waiting for.
    public bool Visible => dialogs is not { IsAnyDialogActive: true } && !visualActions.ActionContainerIsRunning
        && !visualActions.BlocksQuestMarkers && rewards is not { IsQuestRewardActive: true };

    /// The first one, to point at.
    public MarkerController? GetActiveMarker() => markers.Values.FirstOrDefault();

    /// Soon, if they may be seen then.
    public void ShowMarkers()
    {
        pending?.Stop();
        pending = After(ShowMarkersDelay, () =>
        {
            if (Visible)
                ShowMarkersInstantly();
        });
    }

    public void ShowMarkersInstantly()
    {
        if (dialogs is { IsAnyDialogActive: true } || visualActions.ActionContainerIsRunning)
            return;
        var old = markers.Keys.ToHashSet();
        if (!actionsContainers.HasUnfinishedActionContainers)
            foreach (var (data, isMain) in Wanted())
            {
                old.Remove(data.Position);
                Place(data, isMain);
            }
        foreach (var place in old)
            Delete(place);
    }

    IEnumerable<(MarkerData Data, bool IsMain)> Wanted()
    {
        foreach (var quest in questController.ActiveQuests)
            foreach (var target in targets.GetAllTargetsForQuest(quest.QuestId))
            {
                target.ShowMarkers(out var wanted);
                foreach (var data in wanted)
                    if (data.MapObject is { IsGone: false })
                        yield return (data, quest.IsMain);
            }
    }

    /// Where the nearest thing is that the quests ask for and that can be tapped.
    public Vector2? FindNearest(Vector2 place) => Wanted().Select(wanted => wanted.Data.MapObject!).Where(thing => thing.CloudsOpened)
        .Select(thing => (Vector2?)thing.NavigationPivot).MinBy(target => Vector2.DistanceSquared(target!.Value, place));

    void Place(MarkerData data, bool isMain)
    {
        if (!markers.TryGetValue(data.Position, out var marker))
        {
            markers[data.Position] = marker = new MarkerController(data.Position, isMain);
            Object.Add(marker.Build());
            marker.OnInteractionComplete += () => Delete(data.Position);
        }
        marker.UpdateData(data.MapObject!);
    }

    void Delete(Vector2 place)
    {
        if (markers.Remove(place, out var marker))
            marker.DeleteMarker();
    }

    protected override void Started()
    {
        payable.Inventory.OnInventoryChanged += ShowMarkers;
        questController.OnActiveQuestChanged += ShowMarkers;
        visualActions.OnVisualActionStart += ShowMarkers;
        visualActions.OnVisualActionFinish += ShowMarkers;
        visualActions.OnActionContainerChanged += MakeRoom;
        if (rewards != null)
            rewards.OnShowQuestRewardFinish += ShowMarkers;
        if (dialogs != null)
            dialogs.OnActiveDialogChanged += MakeRoom;
        ShowMarkers();
    }

    protected override void Destroyed()
    {
        payable.Inventory.OnInventoryChanged -= ShowMarkers;
        questController.OnActiveQuestChanged -= ShowMarkers;
        visualActions.OnVisualActionStart -= ShowMarkers;
        visualActions.OnVisualActionFinish -= ShowMarkers;
        visualActions.OnActionContainerChanged -= MakeRoom;
        if (rewards != null)
            rewards.OnShowQuestRewardFinish -= ShowMarkers;
        if (dialogs != null)
            dialogs.OnActiveDialogChanged -= MakeRoom;
    }

    void ShowMarkers(VisitorCase change) => ShowMarkers();

    void MakeRoom()
    {
        if (dialogs is { IsAnyDialogActive: true } || visualActions.ActionContainerIsRunning)
            foreach (var place in markers.Keys.ToArray())
                Delete(place);
        else
            ShowMarkers();
    }
}
