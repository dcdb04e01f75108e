using System.Numerics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Puzzles;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Targets;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Map.Tutorials;

/// Something that a lesson points at, and what a press on it does. The hand is on this part of it, or in its middle.
public sealed record TutorialTarget(SceneObject Object, Action Press, SceneObject? Part = null)
{
    public bool IsAlive => Object.IsAlive;

    /// The HUD slides out of the window when something else needs the room.
    public bool IsSeen => Object is { IsAlive: true, ActiveInTree: true, Stage: { } stage }
        && (Object.Get<Area>() is not { } area || Rect.Between(Vector2.Zero, stage.Input.ScreenSize).Contains(area.ScreenBounds.Centre));
}

/// Finds what lessons name.
public sealed class TutorialTargetController : Component
{
    const float WaitTimeoutSeconds = 3;

    [Inject] readonly ObjectsController objects = null!;
    [Inject] readonly PopUpCanvasController popUps = null!;
    [Inject] readonly TaskMarkersController taskMarkers = null!;
    [Inject] readonly PuzzleDispatcher puzzles = null!;

    /// None while it isn't there, or can't be touched.
    public TutorialTarget? GetTargetObject(TutorialSubStep step) => step.Does switch
    {
        TutorialSubStepKind.TapPrice => popUps.SelectedPopUp is { } popUp ? new(popUp.Object, popUp.PopUpUse, popUp.Object.GetBelow<Button>()?.Object) : null,
        TutorialSubStepKind.TapMarker => taskMarkers.GetActiveMarker() is { IsAlive: true } marker ? ControlIn(marker.Object) : null,
        TutorialSubStepKind.TapPuzzle => PuzzlePart() is { } part ? new(part.Object, part.ClickHandler) : null,
        _ when step.Thing != 0 => Thing(step.Thing) is { CloudsOpened: true, CanInteract: true } thing ? new(thing.Object, thing.Tap) : null,
        _ => Item(step.Control) is { } item ? ControlIn(item.Object) : null,
    };

    /// It may still be on its way.
    public IEnumerator<Wait> WaitForTargetObject(TutorialSubStep step, Action<TutorialTarget?> answer)
    {
        var target = GetTargetObject(step);
        for (var waited = 0f; target is null && waited < WaitTimeoutSeconds; waited += Time.UnscaledDelta)
        {
            yield return Wait.Frame;
            target = GetTargetObject(step);
        }
        answer(target);
    }

    /// Any that answers: none of them can do harm.
    BasePuzzlePart? PuzzlePart()
    {
        foreach (var part in puzzles.Current?.Parts ?? [])
            if (part is { State: PuzzleState.Active, IsTouchBlocked: false } and not FirePathPuzzlePart { IsWithinReach: false })
                return part;
        return null;
    }

    public MapObjectController? Thing(int libId)
    {
        foreach (var thing in objects.Each())
            if (thing.LibId == libId && !thing.IsGone)
                return thing;
        return null;
    }

    /// Also one that is hidden.
    public TutorialItem? Item(TutorialUid uid, bool includeInactive = false)
    {
        foreach (var item in Stage.FindAll<TutorialItem>(includeInactive))
            if (item.Uid == uid)
                return item;
        return null;
    }

    static TutorialTarget? ControlIn(SceneObject o) =>
        o.GetBelow<Button>() is { } button && new TutorialTarget(button.Object, button.Click) is { IsSeen: true } target ? target : null;
}
