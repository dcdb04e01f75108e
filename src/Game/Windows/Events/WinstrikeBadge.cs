using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Windows;

/// The best gift that the next level begins with. After a level that has changed it, what there was before gives way to it.
public sealed class WinstrikeBadge : Component, IEventBadgeVisual
{
    const float DelayBeforeSwap = 1, SwapTime = 2;

    [Inject] readonly IEventsModel eventsModel = null!;

    public static SceneObject Build() => new(nameof(WinstrikeBadge), Area.Fill(), new WinstrikeBadge());

    public void Show(LibEventInstance instance, BadgePlace place)
    {
        Group appears = new(), goes = new();
        Object.Add(Gift(eventsModel.GetVisualStepForInstance(instance), appears));
        if (place != BadgePlace.StatisticsScreen || eventsModel.GetWinResult() is not { } win || win.OldStep == win.NewStep)
            return;
        Object.Add(Gift(win.OldStep, goes));
        var motion = new Animator();
        motion.Layer().State("Swap", new Clip("Swap").Value(share => (appears.Opacity, goes.Opacity) = (share, 1 - share),
            (0, 0), (DelayBeforeSwap, 0), (DelayBeforeSwap + SwapTime, 1, Ease.Linear)));
        Object.Add(motion);
    }

    static SceneObject Gift(LibEventStep step, Group group) => new("Gift", Area.Fill(), group,
        new Picture(step.FieldItems is [.., var best] ? $"items/{best.Name}" : "interface/gift") { KeepsAspect = true, TakesPointer = false });
}
