using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Puzzles;

/// Its parts want to be touched in one order. A wrong touch, and all fall silent again.
public sealed class StatesPuzzle(PuzzlePlace place) : BasePuzzleController(place)
{
    /// The wrong one is heard and seen first.
    const float DelayedReset = 0.2f;

    int prevLastRightIndex = -1;
    bool blockUpdate;

    public event Action? OnPuzzleChanged, OnPuzzleFinished;

    /// Somebody wants to show its end first.
    public bool FinishBlocked { get; set; }

    public bool IsFinished => Parts.All(part => part.IsRightState);

    public int LastRightIndex => Parts.Count - 1 - Parts.Reverse().TakeWhile(part => !part.IsRightState).Count();
    public BasePuzzlePart? GetLastPartWithRightState() => LastRightIndex is >= 0 and var last ? Parts[last] : null;

    /// Those that are right stand together, from the first one on.
    public bool IsPartsSequenceCorrect => LeadingRun is > 0 and var run && Parts.Skip(run).All(part => !part.IsRightState);

    int LeadingRun => Parts.TakeWhile(part => part.IsRightState).Count();

    protected override BasePuzzlePart CreatePart(PuzzlePartPlace part) => new AnimationStatePuzzlePart(Place, part);

    protected override void Created()
    {
        base.Created();
        if (Place.Closing > 0)
            Object.Add(new StatesPuzzleTimelineController(this));
    }

    public override void ProcessPuzzleChange()
    {
        if (blockUpdate || !IsActive)
            return;
        if (IsFinished)
            FinishPuzzle();
        else if (LastRightIndex >= 0 && !IsPartsSequenceCorrect || Place.KeepsGround && LastRightIndex < prevLastRightIndex)
            ResetPuzzle();
        prevLastRightIndex = LastRightIndex;
        if (IsActive)
            Serialization(finished: false); // also when the end is held back: it comes again with the game
        OnPuzzleChanged?.Invoke();
    }

    protected override void FinishPuzzle()
    {
        if (!FinishBlocked)
            base.FinishPuzzle();
        OnPuzzleFinished?.Invoke();
    }

    void ResetPuzzle()
    {
        Say("_HINT");
        sounds.FireOnceEvent("PuzzleWrong");
        BlockTouch();
        foreach (var part in Parts.Where(part => part.IsRightState && IsOutOfTurn(part)))
            part.View?.Flash(Place.Wrong);
        After(DelayedReset, ResetParts);
    }

    /// Who is lenient takes only the wrong one back.
    bool IsOutOfTurn(BasePuzzlePart part) => Parts.Take(LeadingRun).All(right => right != part);

    void ResetParts()
    {
        blockUpdate = true;
        foreach (var part in Parts.Where(part => part.IsRightState && (!Place.IsLenient || IsOutOfTurn(part))).ToArray())
            part.RunAction();
        blockUpdate = false;
        prevLastRightIndex = LastRightIndex;
        UnblockTouch();
        if (!IsActive)
            return;
        Serialization(finished: false);
        OnPuzzleChanged?.Invoke();
        After(1.6f, () => MapObject.TargetPointControl?.ShowNavigationPointer(out _)); // once more, from the top
    }

    /// It undoes what was right last.
    protected override void OnFakePartClick(BasePuzzlePart part)
    {
        if (!Place.IsLenient)
            GetLastPartWithRightState()?.RunAction();
    }
}

/// Each touch brings it on to its next state. What is right stays so until the puzzle takes it back. A decoy only answers.
public sealed class AnimationStatePuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : SpriteStatePuzzlePart(puzzle, place)
{
    readonly bool isDecoy = puzzle.Decoys.Contains(place);

    public void SetSelected(bool value) => View?.Motion.SetSelected(value);
    public void OnFalseSelection() => View?.Motion.OnFalseSelection();

    public override void OnNavigate()
    {
        base.OnNavigate();
        if (Place.IsQuiet || IsRightState)
            return;
        View?.Flash(Puzzle.Touched);
        Sound(Place.Sound); // so the tune is heard
    }

    protected override void PuzzleActiveAction()
    {
        View?.Motion.PlayCustomAnimation(PuzzleAnimationController.Touched);
        Sound(Place.Sound ?? Puzzle.Sound);
        ShowHint(Place.Hint);
        if (isDecoy && Puzzle.Touched.Length > 0 || IsRightState && !Place.MovesOn)
            View?.Flash(Puzzle.Touched);
        else
            RunAction();
    }

    public override void RunAction()
    {
        if (State == PuzzleState.Finished)
            return;
        NextVisualState();
        State = IsRightState ? PuzzleState.Correct : PuzzleState.Active;
        if (IsRightState && IsOn)
            View?.Sparkle();
        InvokeEvent();
    }

    public override void Finish()
    {
        SetState(CorrectState);
        State = PuzzleState.Finished;
    }
}
