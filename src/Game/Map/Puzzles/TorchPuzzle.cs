using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Puzzles;

/// Cords wake what hangs on them, or send it to sleep. Solved when all are awake at once.
public sealed class TorchPuzzle(PuzzlePlace place) : BasePuzzleController(place)
{
    protected override BasePuzzlePart CreatePart(PuzzlePartPlace part) =>
        part.Changes.Length > 0 ? new TorchButtonPuzzlePart(Place, part, this) : new TorchPuzzlePart(Place, part);

    protected override void Created()
    {
        base.Created();
        foreach (var cord in Parts.OfType<TorchButtonPuzzlePart>())
            cord.Tie();
    }

    /// A cord changes several at once, so not everything that could be saved leads to the end.
    protected override void ClassSpecificRestore()
    {
        if (IsActive && new PuzzleSolver(Place).Solve([.. Parts.Select(part => part.CurrentState)]) is null)
            ActivateParts();
    }
}

/// It sleeps or is awake; only cords change that.
public sealed class TorchPuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : SimpleSpriteStatePuzzlePart(puzzle, place)
{
    bool firstEntry = true;
    readonly List<SceneObject> knots = [];

    protected override void Show(string look)
    {
        View?.ShowAfter(CurrentState == 1 && !firstEntry ? Puzzle.Waking : "", look);
        firstEntry = false;
    }

    protected override void Restored() => firstEntry = false;

    protected override void PuzzleActiveAction()
    {
        base.PuzzleActiveAction();
        ShowHint(Place.Hint);
    }

    public override void RunAction()
    {
        base.RunAction();
        Sound(IsCorrectState ? Puzzle.RightSound : Puzzle.BackSound);
        View?.Motion.PlayCustomAnimation(PuzzleAnimationController.Touched);
    }

    public override void Finish()
    {
        base.Finish();
        State = PuzzleState.Finished;
    }

    /// They are only looked at.
    public override void OnNavigate() { }

    /// A cord is tied to it: its sign hangs there, beside those of others.
    public void Tie(string knot)
    {
        const float Apart = 0.13f;
        if (View?.Find(knot) is not { } sprite)
            return;
        knots.Add(new(knot, new SpriteRenderer(sprite) { SortingOrder = MapOrder.Standing }) { Scale = new Vector2(Ground.Standing.Size) });
        View.Object.Add(knots[^1]);
        for (var i = 0; i < knots.Count; i++)
            knots[i].Position = new((i - (knots.Count - 1) / 2f) * Apart, Place.Up - 0.03f, -0.0006f);
    }
}

/// A pull changes all that it is tied to, and then the puzzle looks.
public sealed class TorchButtonPuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place, TorchPuzzle torches) : BasePuzzlePart(puzzle, place)
{
    IEnumerable<BasePuzzlePart> ConnectedParts => Place.Changes.Where(number => number <= torches.Parts.Count).Select(number => torches.Parts[number - 1]);

    public override int StatesCount => Place.States - 1;
    public override bool IsCorrectState => State is PuzzleState.Unlocked or PuzzleState.Active or PuzzleState.Correct;

    public void Tie()
    {
        foreach (var part in ConnectedParts.OfType<TorchPuzzlePart>())
            part.Tie(Place.Knot);
    }

    public override void SetState(int value)
    {
        base.SetState(value);
        View?.Show("");
        foreach (var (id, hint) in Place.Messages)
            if (id == value)
                ShowHint(hint);
    }

    protected override void PuzzleActiveAction() => Act();

    public override void RunAction()
    {
        if (State == PuzzleState.Finished)
            return;
        NextVisualState();
        View?.Motion.PlayCustomAnimation(PuzzleAnimationController.Touched);
        View?.Flash(Puzzle.Touched);
        Sound(Place.Sound ?? Puzzle.Sound);
        foreach (var part in ConnectedParts)
            part.RunAction();
        InvokeEvent();
    }

    public override void Finish() => State = PuzzleState.Finished;
}
