using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Map.VisualActions;

/// What becomes of an action while the player is brought up to date.
public enum WhenSkipped
{
    Plays,
    LeftOut, // one that plays already goes on to its end
    CutShort,
}

/// Lets the player see what the model has decided, one record after the other.
public sealed class VisualActionsController : Component, IVisualActionsController, ITouchHandler, IUpdated
{
    readonly record struct Row(Func<ActionDataBase, IEnumerator<Wait>> Execute, WhenSkipped WhenSkipped, bool BlocksQuestMarkers, bool NeedsHud);

    [Inject] readonly IActionContainer queue = null!;
    [Inject(Optional = true)] readonly MasterTouchController? touchController = null;
    [Inject(Optional = true)] readonly TouchBlocksController? touchBlocks = null;

    readonly Dictionary<Type, Row> table = [];
    readonly List<(Type Record, Component By, Func<ActionDataBase, IEnumerator<Wait>> Execute)> replaced = [];
    Row? current;
    ScreenHold? touchBlock;
    int pauses;
    Routine? playing; // none yet while the current action takes its first step

    public event Action? OnVisualActionStart, OnVisualActionFinish, OnActionContainerChanged;

    public bool IsBlockTouches
    {
        get;
        private set
        {
            if (field == value)
                return;
            field = value;
            if (value)
                touchBlock = touchBlocks?.BlockTouches();
            else
                touchBlock?.Dispose();
        }
    }

    public bool HasActiveActions => current != null;
    public bool BlocksQuestMarkers => current is { BlocksQuestMarkers: true };

    /// The HUD has a part in what plays now.
    public bool NeedsHud => current is { NeedsHud: true };

    public bool ActionContainerIsRunning
    {
        get;
        internal set
        {
            if (field == value)
                return;
            field = value;
            OnActionContainerChanged?.Invoke();
        }
    }

    public bool Paused => pauses > 0;

    public IDisposable Pause()
    {
        pauses++;
        return new ScreenHold(_ =>
        {
            pauses--;
            ExecuteNextAction();
        });
    }

    /// A row of the table: how a kind of record is played.
    public void Plays<T>(Func<T, IEnumerator<Wait>> execute, WhenSkipped whenSkipped = default, bool blocksQuestMarkers = false, bool needsHud = false) where T : ActionDataBase =>
        table[typeof(T)] = new(data => execute((T)data), whenSkipped, blocksQuestMarkers, needsHud);

    /// Played instead while `by` is on: the usual way comes back by itself. Of several the latest counts.
    public void Replace<T>(Component by, Func<T, IEnumerator<Wait>> execute) where T : ActionDataBase
    {
        replaced.Add((typeof(T), by, data => execute((T)data)));
        by.WhenGone(() => replaced.RemoveAll(entry => entry.By == by));
    }

    public bool CanPlay(Type record) => table.ContainsKey(record);

    /// One step of a scene, beside whatever plays; none when nobody knows its kind.
    internal Routine? Execute(ActionDataBase data) => TryFind(data, out var row) ? Run(Whole(row, data, isLeftOut: false)) : null;

    protected override void Created() => queue.OnDataUpdated += OnDataAddedToQueue;

    protected override void Started()
    {
        touchController?.AddHandler(this, TouchHandler.VisualActions);
        ExecuteNextAction(); // what was left for the map while there was none
    }

    protected override void Destroyed()
    {
        queue.OnDataUpdated -= OnDataAddedToQueue;
        touchBlock?.Dispose();
    }

    /// Also when somebody else holds the touches, and lets them go before we do.
    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches) => IsBlockTouches;
    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches) { }
    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches) { }

    void IUpdated.Update()
    {
        if (queue.IsSkipActive && current is { WhenSkipped: WhenSkipped.CutShort })
            playing?.Stop();
        ExecuteNextAction(); // when the last one has failed at its first step
    }

    void OnDataAddedToQueue()
    {
        IsBlockTouches |= queue.QueueHaveTouchBlockers;
        ExecuteNextAction();
    }

    void ExecuteNextAction()
    {
        while (IsOn && current == null && !Paused && queue.HasData && queue.GetActionData() is { } data)
        {
            if (!TryFind(data, out var row))
            {
                IsBlockTouches &= queue.QueueHaveTouchBlockers;
                continue;
            }
            current = row;
            // Asked only now: the record that was taken may have ended the skipping.
            var routine = Run(Current(row, data, isLeftOut: queue.IsSkipActive && row.WhenSkipped != WhenSkipped.Plays));
            if (current != null)
                playing = routine;
            OnVisualActionStart?.Invoke();
            break;
        }
    }

    IEnumerator<Wait> Current(Row row, ActionDataBase data, bool isLeftOut)
    {
        try
        {
            yield return Wait.For(Whole(row, data, isLeftOut));
        }
        finally
        {
            if (!Stage.IsQuitting)
                queue.OnPlayed(data);
            // What plays now doesn't count: touches are free when the last action that blocks them is over.
            IsBlockTouches &= queue.QueueHaveTouchBlockers;
            var isFirstStep = playing == null;
            (current, playing) = (null, null);
            if (!isFirstStep)
                ExecuteNextAction();
            OnVisualActionFinish?.Invoke();
        }
    }

    /// Always ends, and never within the call that has started it.
    IEnumerator<Wait> Whole(Row row, ActionDataBase data, bool isLeftOut)
    {
        var isWhole = false;
        try
        {
            if (!isLeftOut)
                yield return Wait.For(row.Execute(data));
            yield return Wait.EndOfFrame;
            isWhole = true;
        }
        finally
        {
            if (!isWhole && IsOn && !queue.IsSkipActive)
                Log.Error($"[VisualActions] broken off: {data}");
        }
    }

    bool TryFind(ActionDataBase data, out Row row)
    {
        var type = data.GetType();
        if (table.TryGetValue(type, out row))
        {
            for (var i = replaced.Count - 1; i >= 0; i--)
                if (replaced[i] is var other && other.Record == type && other.By.IsOn)
                {
                    row = row with { Execute = other.Execute };
                    break;
                }
            return true;
        }
        Log.Error($"No VisualAction of type {data.Type}");
        return false;
    }
}
