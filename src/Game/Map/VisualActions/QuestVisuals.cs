using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Hud;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// Quests end and begin in their panel, and ways are shown to what they ask for.
public sealed class QuestVisuals : Component
{
    /// Seconds in which the panel should begin to celebrate.
    const float WaitTime = 2;

    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly IActionContainer queue = null!;
    [Inject] readonly IQuestController questController = null!;
    [Inject] readonly QuestPanelController questPanel = null!;
    [Inject] readonly QuestPanelView panelView = null!;
    [Inject] readonly MapRouteController mapRoute = null!;

    protected override void Created()
    {
        visualActions.Plays<CompleteQuestActionData>(CompleteQuestVisual, blocksQuestMarkers: true, needsHud: true);
        visualActions.Plays<ResetFirstQuestActionData>(_ => Now(questController.ResetFirstEpisodeQuest));
        visualActions.Plays<QuestPanelActionData>(_ => Now(questPanel.ChangeQuestPanel));
        visualActions.Plays<ShowRouteActionData>(data => Now(() => mapRoute.ShowMapRoute(data.ItemId)));
        visualActions.Plays<ShowPointRouteActionData>(data => Now(() => mapRoute.ShowMapRoute(new Vector2(data.TargetPoint.X, data.TargetPoint.Y))));
        visualActions.Plays<ShowQuestRouteActionData>(data => Now(() => mapRoute.ShowMapRouteByQuest(data.QuestId)));
    }

    static IEnumerator<Wait> Now(Action action)
    {
        action();
        yield break;
    }

    /// The panel celebrates, and then keeps the next quests back until the map leads to them.
    IEnumerator<Wait> CompleteQuestVisual(CompleteQuestActionData data)
    {
        // One that ends with a scene is celebrated after it.
        if (questController.IsQuestVisibleInPanel(data.QuestId) && !queue.HasSceneAhead)
        {
            panelView.LockFromPause = true;
            try
            {
                for (var waited = 0f; waited < WaitTime && panelView.HasMarker(data.QuestId) && !panelView.IsQuestFinishAnimation; waited += Time.Delta)
                    yield return Wait.Frame;
                yield return Wait.While(() => panelView.IsQuestFinishAnimation);
            }
            finally { panelView.LockFromPause = false; }
        }
        panelView.Pause();
    }
}
