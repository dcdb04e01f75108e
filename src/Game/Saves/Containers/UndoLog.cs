using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Saves;

/// How to take back what a running transaction has changed so far. Mirrors note their own changes here;
/// whoever changes anything else in a transaction notes how to undo it.
public sealed class UndoLog
{
    readonly List<Action> steps = [];

    /// A transaction failed and everything is again as it was before it: what was worked out from the tables must follow.
    public event Action? TakenBack;

    public bool IsOn { get; private set; }

    /// A moment to come back to.
    public int Now => steps.Count;

    public void Begin() => IsOn = true;

    /// The changes hold.
    public void End()
    {
        IsOn = false;
        steps.Clear();
    }

    public void Add(Action step)
    {
        if (IsOn)
            steps.Add(step);
    }

    public void TakeBack(int moment)
    {
        IsOn = false; // undoing is no change to undo
        while (steps.Count > moment)
        {
            var step = steps[^1];
            steps.RemoveAt(steps.Count - 1);
            step.Tell(); // all the others must still be taken back
        }
        IsOn = true;
        TakenBack.Tell();
    }

    /// The model that this spoke of is gone.
    internal void Forget()
    {
        steps.Clear();
        TakenBack = null;
    }
}
