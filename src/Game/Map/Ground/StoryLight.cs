using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Game.Map.Ground;

/// The story brings some light back, step by step: softly, as soon as one has seen why.
sealed class StoryLight : Component
{
    const float Seconds = 3;

    [Inject] readonly LightController light = null!;
    [Inject] readonly IVisualActionsController visualActions = null!;
    [Inject(Optional = true)] readonly ITimelineDispatcher? scenes = null;

    Routine? change;

    protected override void Started()
    {
        visualActions.OnVisualActionFinish += Follow;
        WhenGone(() => visualActions.OnVisualActionFinish -= Follow);
    }

    void Follow()
    {
        if (light.GetCurrentConfig() != light.Usual && change is not { IsRunning: true })
            change = Run(Change());
    }

    /// Scenes have a light of their own, and end with the usual one.
    IEnumerator<Wait> Change()
    {
        var before = light.GetCurrentConfig().ShadowColor;
        for (var passed = 0f; passed < Seconds && scenes is not { IsPlaying: true }; passed += Time.Delta)
        {
            light.SetShadow(Color.Lerp(before, light.Usual.ShadowColor, passed / Seconds));
            yield return Wait.Frame;
        }
        if (scenes is not { IsPlaying: true })
            light.SetShadow(light.Usual.ShadowColor);
    }
}
