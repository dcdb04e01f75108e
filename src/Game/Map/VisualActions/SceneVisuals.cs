using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// Scenes that the design has written: several actions side by side, each beginning after the one it waits for.
public sealed class SceneVisuals : Component
{
    [Inject] readonly VisualActionsController visualActions = null!;
    [Inject] readonly IActionsContainerModel actionsContainers = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly GuiVisualBlockController guiVisualBlock = null!;
    [Inject] readonly LetterBoxController letterBox = null!;
    [Inject] readonly RewardParticlesController rewards = null!;
    [Inject] readonly IDialogsController dialogs = null!;
    [Inject] readonly IActionContainer queue = null!;
    [Inject] readonly IGamePopUps gamePopUps = null!;

    ScreenHold? hud, bars;

    /// The steps of one design action. The delay counts only before the first of them.
    sealed class SequenceNode(ActionTiming part, IEnumerable<ActionDataBase> steps)
    {
        public readonly ActionTiming Part = part;
        public readonly Queue<ActionDataBase> Steps = new(steps);
        public SequenceNode? Parent;
        public Routine? WaitsFor;
        public float TimeCounter; // in milliseconds
    }

    protected override void Created()
    {
        visualActions.Plays<ActionsContainerActionData>(ActionsContainerVisual);
        visualActions.Plays<ActionsFreezeActionData>(ActionsFreezeVisual, WhenSkipped.LeftOut, blocksQuestMarkers: true);
        visualActions.Plays<SkipStopActionData>(SkipStopVisual);
    }

    /// A scene that an earlier run of the game has left in the middle begins anew.
    protected override void Started()
    {
        if (actionsContainers.TryGetIncompleteActionsContainer(out var libId))
            transactionController.TryTransaction(ActionsContainerTransaction.Create(libId, ActionsContainerStatus.Started), $"scene {libId}");
    }

    IEnumerator<Wait> ActionsContainerVisual(ActionsContainerActionData data)
    {
        var isPartOfAnother = visualActions.ActionContainerIsRunning;
        try
        {
            // What is on its way to the HUD arrives before that makes room.
            if (!isPartOfAnother)
                yield return Wait.While(() => rewards.HasFlights);
            visualActions.ActionContainerIsRunning = true;
            gamePopUps.HideAllPopUps(); // a price that is still open would hang in the picture
            hud ??= guiVisualBlock.BlockGuiVisual();
            if (data.LetterBox && !data.FirstEpisodeQuest)
                bars ??= letterBox.Show();
            yield return Wait.Until(() => letterBox.IsIdle);
            yield return Wait.For(Play(ParseNodes(data), data.FirstEpisodeQuest));
        }
        finally
        {
            visualActions.ActionContainerIsRunning = isPartOfAnother;
            if (!isPartOfAnother && IsOn)
                Run(LetGo());
            // Nothing is saved until the scene is answered for, however it has ended. Closed in the middle, the game begins before it again.
            if (data.LibId != ActionsContainerActionData.Part && !Stage.IsQuitting)
                transactionController.TryTransaction(ActionsContainerTransaction.Create(data.LibId, ActionsContainerStatus.Completed), $"scene {data.LibId}");
        }
    }

    /// The story may go on behind the bars: until a window opens, or the HUD is needed, such as by what flies there.
    IEnumerator<Wait> LetGo()
    {
        yield return Wait.Frame;
        yield return Wait.While(() => (visualActions.HasActiveActions || queue.HasData) && !visualActions.NeedsHud && !rewards.HasFlights && !dialogs.IsAnyDialogActive);
        if (visualActions.ActionContainerIsRunning)
            yield break; // the next scene has taken them over
        hud?.Dispose();
        bars?.Dispose();
        (hud, bars) = (null, null);
    }

    IEnumerator<Wait> Play(List<SequenceNode> waiting, bool isFirstQuest)
    {
        List<SequenceNode> next = [.. waiting.Where(node => node.Parent == null)];
        List<Routine> running = [];
        while (next.Count > 0 || running.Count > 0)
        {
            running.RemoveAll(action => !action.IsRunning);
            if (FindDue(next) is { } node)
            {
                var step = node.Steps.Dequeue();
                var action = visualActions.Execute(step is ShowComicsActionData comics ? comics with { FirstEpisodeQuest = isFirstQuest } : step);
                if (action != null)
                    running.Add(action);
                node.WaitsFor = action;
                if (node.Steps.Count == 0)
                {
                    next.Remove(node);
                    foreach (var child in waiting)
                        if (child.Parent == node)
                        {
                            child.WaitsFor = action;
                            next.Add(child);
                        }
                }
            }
            yield return Wait.Frame;
        }
    }

    /// At most one begins in a frame; those behind it gain no time in it.
    SequenceNode? FindDue(List<SequenceNode> nodes)
    {
        foreach (var node in nodes)
        {
            if (node.WaitsFor != null && (node.WaitsFor.IsRunning || visualActions.Paused))
                continue;
            node.WaitsFor = null;
            node.TimeCounter += Time.Delta * 1000;
            if (node.TimeCounter >= node.Part.Delay)
                return node;
        }
        return null;
    }

    static List<SequenceNode> ParseNodes(ActionsContainerActionData data)
    {
        var parts = data.VisualActions.GroupBy(step => step.IdInParent).Select(steps =>
            new SequenceNode(data.DirectorsInfo.First(part => part.VisualActionId == steps.Key), steps)).ToList();
        var nodes = new List<SequenceNode>();
        while (parts.Count > 0)
            Parse(parts[0]);
        return nodes;

        SequenceNode Parse(SequenceNode node)
        {
            parts.Remove(node);
            nodes.Add(node);
            if (string.IsNullOrEmpty(node.Part.DelayFrom))
                return node;
            node.Parent = nodes.Find(IsAwaited) ?? (parts.Find(IsAwaited) is { } later ? Parse(later) : null);
            if (node.Parent == null)
                Log.Error($"ActionsContainerVisual: Couldn't find part with IdInsideContainer == {node.Part.DelayFrom}. Needed it for part {node.Steps.Peek().Type}.");
            for (var above = node.Parent; above != null; above = above.Parent)
                if (above == node)
                {
                    Log.Error($"ActionsContainerVisual: part {node.Steps.Peek().Type} waits for itself in the end.");
                    node.Parent = null;
                    break;
                }
            return node;

            bool IsAwaited(SequenceNode other) => other.Part.IdInsideContainer == node.Part.DelayFrom;
        }
    }

    static IEnumerator<Wait> ActionsFreezeVisual(ActionsFreezeActionData data)
    {
        yield return Wait.Seconds(data.Duration);
    }

    static IEnumerator<Wait> SkipStopVisual(SkipStopActionData data)
    {
        yield break;
    }
}
