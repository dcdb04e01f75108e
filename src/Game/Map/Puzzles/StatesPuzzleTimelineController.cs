using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Timelines;

namespace Cloudlift.Game.Map.Puzzles;

/// Shows how far an order has come: what is right sways together, and is heard together. The end waits until one has enjoyed it.
public sealed class StatesPuzzleTimelineController(StatesPuzzle puzzle) : Component, IUpdated
{
    const float Sway = 2, Degrees = 5, FallsIn = 0.4f, FallsSilent = 1.6f;

    [Inject] readonly MapVoices voices = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;

    ClipPlayer director = null!;
    BasePuzzlePart? currentPart;
    bool puzzleFinished;

    protected override void Created()
    {
        director = new(this);
        puzzle.FinishBlocked = true;
        puzzle.OnPuzzleFinished += () => puzzleFinished = true;
        puzzle.OnPuzzleChanged += OnPuzzleChanged;
        foreach (var part in puzzle.Parts)
            part.OnClick += OnPartClick;
        foreach (var part in puzzle.FakeParts)
            part.OnClick += OnFalseSelection;
        Enabled = false;
    }

    void OnPuzzleChanged()
    {
        if (puzzle.GetLastPartWithRightState() is var last && last == currentPart && !puzzleFinished)
            return;
        currentPart = last;
        Sing();
        if (!puzzleFinished)
            PlayPartLoopTimeline();
        else if (puzzle.FinishBlocked && director.Mode != ClipEnd.Hold)
        {
            puzzle.BlockTouch();
            Play(Swaying(puzzle.Place.Closing), ClipEnd.Hold);
        }
    }

    /// From the first to the last that is right; nothing moves while none is.
    void PlayPartLoopTimeline()
    {
        foreach (var part in puzzle.Parts)
            if (part.View is { } view)
                view.Picture.Rotation = 0;
        if (currentPart is null)
            Enabled = false;
        else
            Play(Swaying(Sway), ClipEnd.Loop);
    }

    void Play(Clip clip, ClipEnd mode)
    {
        director.Play(clip, mode);
        Enabled = true;
    }

    /// One after the other, like people who sing together.
    Clip Swaying(float length)
    {
        var clip = new Clip("Swaying", length);
        var begins = 0f;
        foreach (var part in puzzle.Parts.Where(part => part is { IsRightState: true, View: not null }))
        {
            var (picture, at) = (part.View!.Picture, begins += 0.12f);
            clip.Value(time => picture.Rotation = Degrees * MathF.Sin((time / Sway - at) * MathF.Tau) * Math.Clamp(length - time + 0.5f, 0, 1),
                (0, 0), (length, length, Ease.Linear));
        }
        return clip;
    }

    void IUpdated.Update()
    {
        if (director.Advance(Time.Delta, out _))
            FinishPuzzle();
    }

    void FinishPuzzle()
    {
        Enabled = false;
        director.Stop();
        puzzle.FinishBlocked = false;
        puzzle.UnblockTouch();
        puzzle.ProcessPuzzleChange();
        Run(LetVoicesGo());
    }

    void Sing()
    {
        foreach (var part in puzzle.Parts)
            if (part.Place.Voice.Length > 0)
                voices.Play(part.Place.Voice, part.IsRightState ? 1 : 0, part.IsRightState ? FallsIn : FallsSilent);
    }

    /// They are still there for the scene that may follow.
    IEnumerator<Wait> LetVoicesGo()
    {
        yield return Wait.Seconds(1);
        yield return Wait.While(() => visualActions.HasActiveActions);
        voices.LetGo();
    }

    /// As long as nothing is right, a touch tells that it heard.
    void OnPartClick(BasePuzzlePart part)
    {
        if (currentPart is null)
            OnFalseSelection(part);
    }

    static void OnFalseSelection(BasePuzzlePart part) => (part as AnimationStatePuzzlePart)?.OnFalseSelection();
}
