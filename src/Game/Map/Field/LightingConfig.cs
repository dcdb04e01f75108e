using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Map.Field;

/// How dark it is where no light falls.
public sealed record LightingConfig(bool IsEnabled = false, Color ShadowColor = default)
{
    public static readonly LightingConfig DefValue = new();
}

/// The light around the main character.
public sealed record PlayerLightConfig(bool IsEnabled = false, float Scale = 0, Color LightColor = default)
{
    public static readonly PlayerLightConfig DefValue = new();
}
