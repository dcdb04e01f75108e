using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// The light that somebody carries through the dark.
public sealed class CharacterLight(PlayerLightConfig config) : Component
{
    const float SecondsToChange = 0.8f;

    [Inject] readonly Pictures pictures = null!;

    float share = 1;

    readonly SpriteRenderer light = new() { SeenBy = LightController.Lights, SortingOrder = MapOrder.Standing, Glow = 1 };

    /// It comes up from the dark.
    public bool Comes { get; init; }

    /// It goes out, and takes its object with it.
    public bool Goes { get; init; }

    /// As much of it as of whoever carries it.
    public float Strength { get; set => light.Opacity = (field = value) * share; } = 1;

    public void SetConfig(PlayerLightConfig now)
    {
        (light.Enabled, light.Tint) = (now.IsEnabled, now.LightColor);
        light.Object.Scale = new(now.Scale);
    }

    protected override void Created()
    {
        light.Sprite = pictures["effects/glow"];
        Object.Add(new SceneObject("Light", light) { Position = new(0, 0.4f, 0) });
        SetConfig(config);
        if (Comes || Goes)
            Run(Change());
    }

    IEnumerator<Wait> Change()
    {
        for (var passed = 0f; passed < 1; passed += Time.Delta / SecondsToChange)
        {
            light.Opacity = Strength * (share = Goes ? 1 - passed : passed);
            yield return Wait.Frame;
        }
        if (Goes)
            Object.Destroy();
        else
            light.Opacity = Strength * (share = 1);
    }
}
