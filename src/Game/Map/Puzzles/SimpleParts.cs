using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Puzzles;

/// A part that shows a picture for each of its states.
public abstract class SpriteStatePuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : BasePuzzlePart(puzzle, place)
{
    public override void SetState(int value)
    {
        base.SetState(value);
        if (CurrentState >= 0 && CurrentState <= StatesCount)
            Show(Puzzle.Looks[CurrentState]);
    }

    protected virtual void Show(string look) => View?.Show(look);
}

/// It changes only when another part does that to it.
public class SimpleSpriteStatePuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : SpriteStatePuzzlePart(puzzle, place)
{
    protected override void PuzzleActiveAction() => View?.Motion.OnFalseSelection();

    public override void RunAction()
    {
        NextVisualState();
        State = IsRightState ? PuzzleState.Correct : PuzzleState.Active;
    }

    public override void Finish() => SetState(CorrectState);
}

/// One picture that really turns.
public sealed class TransformStatePuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : BasePuzzlePart(puzzle, place)
{
    const float AnimationTime = 0.28f;

    bool isAnimating, isRestoring;

    public override int StatesCount => Place.Turns.Length - 1;

    public override void SetState(int value)
    {
        var isSeen = CurrentState >= 0 && !isRestoring && IsOn;
        base.SetState(value);
        View?.Show("");
        if (isSeen)
            Run(Turn());
        else if (View is { } view)
        {
            view.Picture.Rotation = -Place.Turns[CurrentState];
            UpdateState();
        }
    }

    public override void FromSave(PuzzlePartData data)
    {
        isRestoring = true;
        base.FromSave(data);
        isRestoring = false;
        State = data.PartState;
    }

    IEnumerator<Wait> Turn()
    {
        isAnimating = true;
        var picture = View!.Picture;
        var (from, way) = (picture.Rotation, -(((Place.Turns[CurrentState] + picture.Rotation) % 360 + 360) % 360));
        for (var passed = 0f; passed < AnimationTime; passed += Time.Delta)
        {
            picture.Rotation = from + way * Ease.Overshoot.Apply(passed / AnimationTime);
            yield return Wait.Frame;
        }
        picture.Rotation = -Place.Turns[CurrentState];
        isAnimating = false;
        UpdateState();
        if (IsRightState)
        {
            Sound(Puzzle.RightSound);
            View.Sparkle();
        }
        InvokeEvent();
    }

    void UpdateState()
    {
        if (State is PuzzleState.Active or PuzzleState.Correct)
            State = IsCorrectState ? PuzzleState.Correct : PuzzleState.Active;
    }

    protected override void PuzzleActiveAction() => Act();

    /// A second touch on the way counts, but doesn't turn it further.
    public override void RunAction()
    {
        if (isAnimating)
            return;
        Sound(Place.Sound ?? Puzzle.Sound);
        NextVisualState();
    }

    public override void Finish() => State = PuzzleState.Finished;
}
