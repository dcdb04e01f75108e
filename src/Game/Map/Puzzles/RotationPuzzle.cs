using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Puzzles;

/// A picture in pieces, each turned until it fits.
public sealed class RotationPuzzle(PuzzlePlace place) : BasePuzzleController(place)
{
    protected override BasePuzzlePart CreatePart(PuzzlePartPlace part) =>
        part.Turns.Length > 0 ? new TransformStatePuzzlePart(Place, part) : new RotationPuzzlePart(Place, part);

    /// In a row the first ones count, up to one that is wrong. Otherwise each counts by itself.
    public override void ProcessPuzzleChange()
    {
        if (!IsActive)
            return;
        var (areAllRight, isInRow) = (true, true);
        foreach (var part in Parts)
        {
            areAllRight &= part.IsRightState;
            isInRow &= part.IsRightState;
            if (isInRow || Place.IsLenient && part.IsRightState)
                part.SetFinalIcon();
            else
                part.RestoreStateIcon();
        }
        if (areAllRight)
            FinishPuzzle();
        else
            Serialization(finished: false);
    }
}

/// A piece with a picture for each way round. What is right for good is sewn on.
public sealed class RotationPuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : SpriteStatePuzzlePart(puzzle, place)
{
    protected override void PuzzleActiveAction() => Act();

    public override void RunAction()
    {
        if (StatesCount <= 0 || State == PuzzleState.Correct)
        {
            View?.Motion.OnFalseSelection();
            ShowHint(State == PuzzleState.Correct ? Puzzle.Sewn : Place.Hint);
            return;
        }
        NextVisualState();
        Sound(Place.Sound ?? Puzzle.Sound);
        View?.Motion.PlayCustomAnimation(PuzzleAnimationController.Turned);
        InvokeEvent();
    }

    public override void SetFinalIcon()
    {
        if (State != PuzzleState.Active)
            return;
        State = PuzzleState.Correct;
        View?.ShowFinal(true, isSeen: true);
        View?.Sparkle();
        Sound(Puzzle.RightSound);
    }

    public override void RestoreStateIcon()
    {
        if (State != PuzzleState.Correct)
            return;
        State = PuzzleState.Active;
        View?.ShowFinal(false, isSeen: true);
    }

    protected override void Restored() => View?.ShowFinal(State is PuzzleState.Correct or PuzzleState.Finished, isSeen: false);

    public override void Finish()
    {
        SetState(CorrectState);
        View?.ShowFinal(true, isSeen: State == PuzzleState.Active);
        State = PuzzleState.Finished;
    }
}
