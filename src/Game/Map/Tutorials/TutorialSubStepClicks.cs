using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Screen;

namespace Cloudlift.Game.Map.Tutorials;

/// Lights something, and waits until the player has pressed it.
public abstract class TutorialSubStepClick(TutorialSubStep setup) : TutorialSubStepBase(setup)
{
    [Inject] readonly LessonView view = null!;
    [Inject] readonly TutorialForceController force = null!;

    bool isShown, isPressed;

    /// Where there is nothing to press the lesson goes on.
    protected IEnumerator<Wait> Point(TutorialTarget? target)
    {
        if (target is null)
            yield break;
        view.Light.Projector(Setup.Light, target.Object, Setup.Correction);
        switch (Setup.Arrow ?? (Setup.Control == TutorialUid.None ? ArrowType.Hand : ArrowType.Arrow))
        {
            case ArrowType.Hand:
                view.Tap(target.Part);
                break;
            case ArrowType.Arrow:
                view.Arrow();
                break;
        }
        if (Setup.Says.Length > 0)
            view.Say(Setup.Says,
                Setup.Side switch { Orientation.Left => Anchors.Left, Orientation.Right => Anchors.Right, Orientation.Down => Anchors.Bottom, _ => Anchors.Top },
                Setup.PortraitPicture);
        isShown = true;
        force.CreateTutorialButton(target, pressed: () =>
        {
            isPressed = true;
            Finish();
        }, lost: Cancel);
        yield return Wait.Until(() => isPressed);
    }

    protected override void Destroyed()
    {
        force.Enabled = false;
        if (isShown)
            view.Hide(isPressed, isPressed && Setup.KeepsLight);
    }
}

/// A thing of the map, a part of the interface, or of a puzzle.
public sealed class TutorialSubStepArrowClick(TutorialSubStep setup) : TutorialSubStepClick(setup)
{
    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        TutorialTarget? found = null;
        yield return Wait.For(targets.WaitForTargetObject(Setup, target => found = target));
        yield return Wait.For(Point(found));
    }
}

/// What the thing that was tapped costs. It stays until then.
public sealed class TutorialSubStepPopUpClick(TutorialSubStep setup) : TutorialSubStepClick(setup)
{
    [Inject] readonly PopUpCanvasController popUps = null!;

    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        popUps.SelectedPopUp?.SetLifetime(float.PositiveInfinity);
        return Point(targets.GetTargetObject(Setup)); // who was quicker has used it already
    }
}

/// The sign over what a quest asks for.
public sealed class TutorialSubStepGeoMarkerClick(TutorialSubStep setup) : TutorialSubStepClick(setup)
{
    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        var marker = targets.GetTargetObject(Setup);
        if (marker is null)
            Log.Error("[TUTORIAL] [TutorialSubStepGeoMarkerClick] Found no MarkerController in scene");
        return Point(marker);
    }
}
