using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// The light that somebody carries through the dark.
public sealed class CharacterLight(PlayerLightConfig config) : Component
{
    [Inject] readonly Pictures pictures = null!;

    readonly SpriteRenderer light = new() { SeenBy = LightController.Lights, SortingOrder = MapOrder.Standing, Glow = 1 };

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
    }
}
