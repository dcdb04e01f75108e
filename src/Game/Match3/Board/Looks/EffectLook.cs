using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;

namespace Cloudlift.Game.Match3;

/// A picture that swells and fades. It is not there before the first key of its size.
/// <param name="Size">in cells, over time</param>
public sealed record EffectLight(string Picture, string Colour, Curve Size, Curve Opacity)
{
    public Color Tint { get; } = Color.Parse(Colour);

    /// 1 adds light, 0 covers.
    public float Glow { get; init; } = 1;

    /// Degrees at the start, and each second.
    public float Angle { get; init; }
    public float Turn { get; init; }

    /// Its width, in heights.
    public float Stretch { get; init; } = 1;
}

/// What happens at one moment of an effect.
/// <param name="Shake">jolts the camera, in cells</param>
public readonly record struct EffectBurst(float Time, SparkLook? Sparks, int Number, float Shake = 0)
{
    public static implicit operator EffectBurst((SparkLook Sparks, int Number) now) => new(0, now.Sparks, now.Number);
    public static implicit operator EffectBurst((float Time, SparkLook Sparks, int Number) later) => new(later.Time, later.Sparks, later.Number);
    public static EffectBurst Jolt(float shake, float time = 0) => new(time, null, 0, shake);
}

/// How an explosion or a hit looks. Lights lie over each other in their order, bursts are sorted by time; times are in seconds.
public sealed record EffectLook(string Name, M3Setting SpeedParam, AnimationId Id)
{
    public EffectLight[] Lights { get; internal init; } = [];
    public EffectBurst[] Bursts { get; internal init; } = [];

    /// Pushes the pieces around it.
    public ForceExplosionAsset? ForceExplosion { get; internal init; }
    public BombExplosionCellsHighlight? CellsHighlight { get; internal init; }

    /// From the place of the hit, in cells.
    public Vector2 Offset { get; init; }

    /// Until the last light has gone. Sparks fly on by themselves.
    public float Length => Lights.Length == 0 ? 0 : Lights.Max(light => light.Opacity.Length);

    // ---- What most of them are made of

    /// A flash that is brightest at once.
    internal static EffectLight Flash(string colour, float size, float seconds = 0.35f, float at = 0) =>
        new("effects/glow", colour, new((at, size * 0.5f), (at + seconds, size, Ease.Out)),
            new((at, 1), (at + seconds * 0.3f, 0.85f), (at + seconds, 0))) { Glow = 0.4f };

    /// A ring that runs outwards with the wave.
    internal static EffectLight Ring(string colour, float size, float seconds = 0.45f, float at = 0, float strength = 0.9f) =>
        new("effects/shock_ring", colour, new((at, size * 0.12f), (at + seconds, size, Ease.Out)),
            new((at, strength), (at + seconds * 0.4f, strength * 0.8f), (at + seconds, 0))) { Glow = 0.7f };

    /// Away from the centre, back a little too far, and home.
    static readonly Curve Jolt = new((0, 0), (0.08f, 0.42f, Ease.Out), (0.24f, -0.1f), (0.38f, 0.04f), (0.5f, 0));

    internal static ForceExplosionAsset Push(int radius, float power, float waveDelay = 0.045f, float startDelay = 0) => new()
    {
        Motion = Jolt, Radius = radius, Power = power, PowerDecrement = power * 0.7f / radius, WaveDelay = waveDelay, StartDelay = startDelay,
    };

    /// A knock on something solid: dust, and a small light. For the sheets of those who take it.
    public static EffectLook Hit(M3Setting speed, string colour, SparkLook sparks, int number) =>
        new("FieldBox_Explosion", speed, default)
            { Lights = [Flash(colour, 1.5f, 0.22f), Ring(colour, 1.35f, 0.28f, strength: 0.45f)], Bursts = [(sparks, number)] };
}
