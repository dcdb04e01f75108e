using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// How an action plays while the player is brought up to date.
public enum InstantExecute { AsAlways, UntilAborted, NotAtAll }

/// Lets the player see what the model has decided, one record after the other.
public sealed class VisualActionsController : Component, IVisualActionsController, IUpdated
{
    readonly record struct Row(Func<ActionDataBase, IEnumerator<Wait>> Execute, InstantExecute Instant, bool BlocksQuestMarkers);

    [Inject] readonly IActionContainer queue = null!;

    readonly Dictionary<Type, Row> table = [];
    Routine? playing;
    Row current;
    bool isStarting; // an action may add others at once

    public bool Paused { get; set; }
    public bool IsBlockTouches { get; private set; }
    public bool HasActiveActions => isStarting || playing is { IsRunning: true };
    public bool BlocksQuestMarkers => HasActiveActions && current.BlocksQuestMarkers;

    public void Plays<T>(Func<T, IEnumerator<Wait>> execute, InstantExecute instant = default, bool blocksQuestMarkers = false) where T : ActionDataBase =>
        table[typeof(T)] = new(data => execute((T)data), instant, blocksQuestMarkers);

    protected override void Created() => queue.OnDataUpdated += PlayNext;
    protected override void Started() => PlayNext(); // what was left for the map while there was none
    protected override void Destroyed() => queue.OnDataUpdated -= PlayNext;

    void IUpdated.Update()
    {
        if (queue.IsSkipActive && HasActiveActions && current.Instant == InstantExecute.UntilAborted)
            playing!.Stop();
        PlayNext();
    }

    void PlayNext()
    {
        // What plays now doesn't count: the touches are free when the last action that blocks them is over.
        if (!HasActiveActions || !IsBlockTouches)
            IsBlockTouches = queue.QueueHaveTouchBlockers;
        if (HasActiveActions || Paused || !queue.HasData || queue.GetActionData() is not { } data)
            return;
        if (!table.TryGetValue(data.GetType(), out current))
        {
            Log.Error($"No VisualAction of type {data.Type}");
            return;
        }
        isStarting = true;
        playing = Run(Whole(current, data, isLeftOut: queue.IsSkipActive && current.Instant == InstantExecute.NotAtAll));
        isStarting = false;
    }

    static IEnumerator<Wait> Whole(Row action, ActionDataBase data, bool isLeftOut)
    {
        if (!isLeftOut)
            yield return Wait.For(action.Execute(data));
        yield return Wait.EndOfFrame;
    }
}
