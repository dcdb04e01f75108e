namespace Cloudlift.Engine.Animation;

public static class AnimatorHelper
{
    /// Of all that was triggered and not used yet, only this remains. Nothing happens without a state machine.
    public static void SetUniqueAnimationTrigger(this Animator? animator, string trigger)
    {
        animator?.ResetTriggers();
        animator?.SetTrigger(trigger);
    }
}
