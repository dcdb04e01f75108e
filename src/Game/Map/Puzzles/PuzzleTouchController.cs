using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Touch;

namespace Cloudlift.Game.Map.Puzzles;

/// While a puzzle has the map every tap is meant for it. Who pushes the map still pushes the map.
public sealed class PuzzleTouchController : Component, ITouchHandler
{
    [Inject] readonly MasterTouchController masterTouchController = null!;
    [Inject] readonly CameraController cameraController = null!;
    [Inject] readonly PuzzleTargetsController targetsController = null!;

    readonly List<TouchShape> hitResults = [];
    BasePuzzleController? puzzle;
    Tap currentTouch;

    ITouchHandler Map => cameraController;

    public void Activate(BasePuzzleController next) => puzzle = next;
    public void Disable() => puzzle = null;

    protected override void Started() => masterTouchController.AddHandler(this, TouchHandler.Puzzle);

    bool ITouchHandler.TouchBegin(IReadOnlyList<TouchData> touches)
    {
        currentTouch = default;
        if (puzzle is null || touches is not [var touch] || UserInterface.Of(Stage).IsPointerOver)
            return false;
        currentTouch = Tap.Begin(Time, touch.MousePosition);
        Map.TouchBegin(touches);
        return true;
    }

    void ITouchHandler.TouchMove(IReadOnlyList<TouchData> touches)
    {
        if (currentTouch != default)
            Map.TouchMove(touches);
    }

    void ITouchHandler.TouchEnd(IReadOnlyList<TouchData> touches)
    {
        if (currentTouch == default)
            return;
        Map.TouchEnd(touches);
        if (puzzle is { IsAlive: true } && currentTouch.IsStill(touches, Time) && Camera.Main(Stage) is { } camera)
        {
            var place = camera.ScreenToWorld(touches[0].MousePosition);
            Stage.TouchShapesAt(place, hitResults);
            targetsController.ProcessEndTouch(place, hitResults);
        }
        currentTouch = default;
    }
}

/// Gives a touch to the part that it means, and counts those that miss: after some of them the parts that count show themselves.
/// So they do for somebody who only looks.
public sealed class PuzzleTargetsController : Component, IUpdated
{
    const float Patience = 8;

    [Inject] readonly CameraNavigation navigation = null!;

    int missClickCounter;
    float quiet;
    BasePuzzleController? puzzle;

    public void Init(BasePuzzleController next) => (puzzle, quiet) = (next, 0);

    void IUpdated.Update()
    {
        if (Stage.Input.IsHeld)
            quiet = 0;
        else if (puzzle is { IsAlive: true, IsActive: true } && (quiet += Time.Delta) > Patience)
            ShowHint();
    }

    /// Where parts lie one over the other, the one is meant whose middle is nearest. Decoys answer, and count as a miss.
    public void ProcessEndTouch(Vector2 place, List<TouchShape> touched)
    {
        if (puzzle is not { } running)
            return;
        quiet = 0;
        var part = touched.Select(shape => shape.Object.GetAbove<BasePuzzlePart>()).OfType<BasePuzzlePart>()
            .Where(found => running.Parts.Contains(found) || running.FakeParts.Contains(found))
            .MinBy(found => Vector2.DistanceSquared(found.Middle, place));
        part?.ClickHandler();
        if (part is null && touched.Count > 0 && running.IsActive)
            running.Say("_ELSE");
        if (part is null || !running.Parts.Contains(part))
            missClickCounter++;
        if (missClickCounter >= running.Place.HintAfter)
            ShowHint();
    }

    public void ShowHint()
    {
        (missClickCounter, quiet) = (0, 0);
        if (puzzle is { } running)
            Run(Show(running));
    }

    /// Whoever has pushed it out of sight, or nearly so, is led back first.
    IEnumerator<Wait> Show(BasePuzzleController running)
    {
        const float AtTheEdge = 0.1f;
        if (!running.Parts.Any(part => navigation.PositionInScreen(part.Middle, AtTheEdge)))
        {
            var flight = navigation.MoveCamera(running.ViewPosition);
            yield return Wait.While(() => flight.IsRunning);
        }
        running.MapObject.TargetPointControl?.ShowNavigationPointer(out _);
    }
}
