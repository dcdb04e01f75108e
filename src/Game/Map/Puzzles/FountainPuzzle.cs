using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Puzzles;

/// Water runs from piece to piece, as far as they join. Solved when it has filled the last one.
public sealed class FountainPuzzle(PuzzlePlace place) : BasePuzzleController(place)
{
    SpriteRenderer? splash;

    IEnumerable<FountainPuzzlePart> Chain => Parts.Cast<FountainPuzzlePart>();

    protected override BasePuzzlePart CreatePart(PuzzlePartPlace part) => new FountainPuzzlePart(Place, part);

    protected override void Created()
    {
        base.Created();
        var from = MapObject.Position + Place.Source;
        FountainPuzzlePart? before = null;
        foreach (var piece in Chain)
        {
            piece.Comes = piece.Position + new Vector2(0, piece.Place.Up) - from;
            from += piece.Comes;
            if (before is { } upstream)
            {
                upstream.OnFill += piece.PlayWaterFlowAnim;
                upstream.OnEmpty += piece.AbortWaterFlowAnim;
            }
            piece.OnFill += ShowSplash;
            piece.OnEmpty += ShowSplash;
            before = piece;
        }
        if (before != null)
            before.OnFill += FinishWhenFull;
    }

    /// One sees from the beginning where it comes from, and that it goes nowhere.
    protected override void ActivateParts()
    {
        base.ActivateParts();
        ShowSplash();
    }

    void FinishWhenFull()
    {
        if (IsActive && Chain.All(piece => piece.IsRightState && piece.IsAnimated))
            FinishPuzzle();
    }

    /// It counts as running until the water has arrived: who closes the game before sees it arrive next time.
    public override void ProcessPuzzleChange()
    {
        if (!IsActive)
            return;
        var isInRow = true;
        foreach (var piece in Chain)
        {
            isInRow &= piece.IsRightState;
            if (isInRow)
                piece.SetFinalState();
            else
                piece.RestoreState();
        }
        if (Chain.FirstOrDefault(piece => !piece.IsAnimated) is { State: PuzzleState.Correct } next)
            next.PlayWaterFlowAnim();
        ShowSplash();
        Serialization(finished: false);
    }

    protected override void FinishPuzzleParts()
    {
        foreach (var piece in Chain)
        {
            piece.Finish();
            piece.PlayStaticWaterAnim();
        }
        ShowSplash();
    }

    /// Where the water ends before it has arrived.
    void ShowSplash()
    {
        if (Place.Splash.Length == 0 || Parts.Count == 0 || Parts[0].View is not { } view)
            return;
        splash ??= view.Loop(Place.Splash);
        if (splash is null)
            return;
        var wet = Chain.TakeWhile(piece => piece.IsAnimated).Count();
        splash.Object.Active = MapObject.Record.State >= Place.State && wet < Parts.Count;
        if (!splash.Object.Active)
            return;
        var at = wet == 0 ? MapObject.Position + Place.Source : Chain.ElementAt(wet - 1).Outlet(Chain.ElementAt(wet));
        splash.Object.WorldPosition = new(at, view.Object.WorldPosition.Z - 0.02f);
    }
}

/// A gutter. It turns; water runs through once it joins those before it.
public sealed class FountainPuzzlePart(PuzzlePlace puzzle, PuzzlePartPlace place) : SpriteStatePuzzlePart(puzzle, place)
{
    const float Filling = 0.42f;

    SpriteRenderer? water;
    Routine? flow;

    /// The last drop has come through; it runs dry.
    public event Action? OnFill, OnEmpty;

    /// One sees water in all of it.
    public bool IsAnimated { get; private set; }

    /// From where the water comes.
    internal Vector2 Comes { get; set; }

    protected override void PuzzleActiveAction() => Act();

    public override void RunAction()
    {
        if (StatesCount <= 0)
        {
            View?.Motion.OnFalseSelection();
            ShowHint(Place.Hint);
            return;
        }
        AbortWaterFlowAnim();
        NextVisualState();
        Sound(Place.Sound ?? Puzzle.Sound);
        View?.Motion.PlayCustomAnimation(PuzzleAnimationController.Touched);
        InvokeEvent();
    }

    public void SetFinalState() => State = PuzzleState.Correct;

    public void RestoreState()
    {
        State = PuzzleState.Active;
        AbortWaterFlowAnim();
    }

    /// It fills from where the water comes.
    public void PlayWaterFlowAnim()
    {
        if (State != PuzzleState.Correct || IsAnimated || flow is { IsRunning: true })
            return;
        ShowWater();
        Sound(Puzzle.RightSound);
        flow = Run(Fill());
    }

    public void PlayStaticWaterAnim()
    {
        if (IsAnimated)
            return;
        ShowWater();
        IsAnimated = true;
    }

    public void AbortWaterFlowAnim()
    {
        if (water is null)
            return;
        flow?.Stop();
        water.Object.Destroy();
        water = null;
        IsAnimated = false;
        OnEmpty?.Invoke();
    }

    void ShowWater() => water ??= View?.Loop(Place.Picture + Puzzle.Looks[CurrentState] + Puzzle.Final);

    IEnumerator<Wait> Fill()
    {
        if (water is { Sprite: { } sprite } && View is { } view)
        {
            var half = sprite.Bounds.Size * Ground.Standing.Size;
            var all = Rect.Around(view.Middle, half * 1.1f);
            for (var passed = 0f; passed < Filling; passed += Time.Delta)
            {
                water.Within = Part(all, passed / Filling);
                yield return Wait.Frame;
            }
            water.Within = null;
        }
        IsAnimated = true;
        OnFill?.Invoke();
    }

    /// So much of it, from the side where the water comes in.
    Rect Part(Rect all, float share) => MathF.Abs(Comes.X) > MathF.Abs(Comes.Y)
        ? new(Comes.X > 0 ? all.X : all.Right - all.Width * share, all.Y, all.Width * share, all.Height)
        : new(all.X, Comes.Y > 0 ? all.Y : all.Top - all.Height * share, all.Width, all.Height * share);

    /// Where it would go on to the next one.
    internal Vector2 Outlet(FountainPuzzlePart next) => Position + new Vector2(0, Place.Up) + next.Comes / 2;

    public override void Finish()
    {
        SetState(CorrectState);
        State = PuzzleState.Finished;
    }
}
