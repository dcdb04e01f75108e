using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Tutorials;

/// A step of a lesson. It is done when its routine is, or as soon as it says so.
public abstract class TutorialSubStepBase(TutorialSubStep setup) : Component
{
    [Inject] protected readonly TutorialTargetController targets = null!;

    bool isOver;

    public event Action? OnSubStepFinish, OnSubStepCanceled, OnSubStepFailed;

    protected TutorialSubStep Setup => setup;

    /// A new kind of step is a class and a line here.
    public static TutorialSubStepBase Create(TutorialSubStep setup) => setup.Does switch
    {
        TutorialSubStepKind.Tap or TutorialSubStepKind.TapPuzzle => new TutorialSubStepArrowClick(setup),
        TutorialSubStepKind.TapPrice => new TutorialSubStepPopUpClick(setup),
        TutorialSubStepKind.TapMarker => new TutorialSubStepGeoMarkerClick(setup),
        TutorialSubStepKind.LookAt => new TutorialSubStepNavigate(setup),
        TutorialSubStepKind.LookAtMarker => new TutorialSubStepGeoMarkerNavigate(setup),
        TutorialSubStepKind.WaitWhile => new TutorialSubStepLockWhileItemExist(setup),
        TutorialSubStepKind.Hide => new TutorialSubStepHideObject(setup),
        TutorialSubStepKind.Show => new TutorialSubStepEnableGui(setup),
        TutorialSubStepKind.HoldMarker => new TutorialQuestMarkerLock(setup, isLocked: true),
        TutorialSubStepKind.FreeMarker => new TutorialQuestMarkerLock(setup, isLocked: false),
        _ => throw new ArgumentOutOfRangeException(nameof(setup), setup.Does, "no such step"),
    };

    protected abstract IEnumerator<Wait> ClassSpecificExecute();

    protected override void Started() => Run(Whole());

    IEnumerator<Wait> Whole()
    {
        var isWhole = false;
        try
        {
            if (setup.Delay > 0)
                yield return Wait.Seconds(setup.Delay);
            yield return Wait.For(ClassSpecificExecute());
            isWhole = true;
        }
        finally
        {
            if (!isWhole && !isOver && IsOn)
            {
                Log.Error($"[TUTORIAL] the step \"{setup.Does}\" of a lesson has failed, and the lesson ends");
                End(OnSubStepFailed);
            }
        }
        Finish();
    }

    protected void Finish() => End(OnSubStepFinish);
    protected void Cancel() => End(OnSubStepCanceled);

    void End(Action? how)
    {
        if (isOver)
            return;
        isOver = true;
        how?.Invoke();
    }
}
