using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Interface;

namespace Cloudlift.Game.Match3.Tutorials;

/// A press on a button ends it. Whoever goes on playing has heard of the button too.
sealed class M3TutorialEndButtonModule(Button? targetButton) : M3TutorialEndClickModule
{
    protected override void Subscribe()
    {
        base.Subscribe();
        if (targetButton is not null)
        {
            targetButton.Clicked += FinishAtOnce;
            return;
        }
        Log.Error("[M3Tutorial] TutorialEndButtonModule has no target button");
        FinishAtOnce();
    }

    public override void Unsubscribe()
    {
        base.Unsubscribe();
        if (targetButton is not null)
            targetButton.Clicked -= FinishAtOnce;
    }
}
