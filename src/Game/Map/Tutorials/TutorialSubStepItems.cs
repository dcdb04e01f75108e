using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map.Hud;
using Cloudlift.Game.Map.Rewards;

namespace Cloudlift.Game.Map.Tutorials;

/// Waits until something has gone.
public sealed class TutorialSubStepLockWhileItemExist(TutorialSubStep setup) : TutorialSubStepBase(setup)
{
    [Inject(Optional = true)] readonly IDialogsController? dialogs = null;

    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        while (Setup.Thing != 0 ? targets.Thing(Setup.Thing) is not null : targets.Item(Setup.Control) is not null)
        {
            if (Setup.EndsWithWindow && dialogs is { IsAnyDialogActive: true })
                Cancel();
            yield return Wait.Frame;
        }
    }
}

/// Takes something away for as long as the map is shown.
public sealed class TutorialSubStepHideObject(TutorialSubStep setup) : TutorialSubStepBase(setup)
{
    protected override IEnumerator<Wait> ClassSpecificExecute() => targets.WaitForTargetObject(Setup, target =>
    {
        if (target is not null)
            target.Object.Active = false;
    });
}

/// Shows a part of the HUD that otherwise comes with a quest.
public sealed class TutorialSubStepEnableGui(TutorialSubStep setup) : TutorialSubStepBase(setup)
{
    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        var item = targets.Item(Setup.Control, includeInactive: true) ?? throw new InvalidOperationException($"[TUTORIAL] there is no {Setup.Control} to be shown");
        item.Object.GetAbove<TutorialGUIUnlocker>()!.UpdateVisibility(true);
        yield return Wait.Frame;
    }
}

/// Keeps the quest panel's marker still, or lets it go on.
public sealed class TutorialQuestMarkerLock(TutorialSubStep setup, bool isLocked) : TutorialSubStepBase(setup)
{
    protected override IEnumerator<Wait> ClassSpecificExecute()
    {
        targets.Item(TutorialUid.QuestMarker)?.Object.GetAbove<QuestMarkerView>()?.SetAnimationsLocked(isLocked);
        yield break;
    }
}
