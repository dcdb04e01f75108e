using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing.Particles;

namespace Cloudlift.Game.Match3;

/// Small things that fly from explosions. One table for all effects, so that they share what draws them.
/// <param name="Pictures">each takes one of these</param>
public sealed class SparkLook(params string[] Pictures)
{
    public string[] Pictures { get; } = Pictures;

    public Between Size { get; init; } = (0.12f, 0.24f);
    public Between Lifetime { get; init; } = (0.4f, 0.7f);
    public Between Speed { get; init; } = (2, 6);

    /// Where they appear: the width of a disc, in cells.
    public float Area { get; init; } = 0.4f;

    public float Gravity { get; init; }
    public float Drag { get; init; } = 0.8f;
    public float Spin { get; init; } = 300;

    /// They add light; otherwise they cover what lies behind.
    public bool Shines { get; init; }
    public (string One, string Other) Tints { get; init; } = ("#ffffff", "#ffffff");
    public Curve SizeOverLife { get; init; } = new((0, 1), (0.5f, 0.9f), (1, 0));
    public Curve? OpacityOverLife { get; init; }

    public static readonly SparkLook
        Embers = new("effects/sparkle")
        {
            Shines = true, Speed = (3, 9), Drag = 0.97f, Size = (0.16f, 0.4f), Tints = ("#ffec9a", "#ffa726"),
        },
        Frost = new("effects/sparkle")
        {
            Shines = true, Speed = (2, 7), Drag = 0.97f, Size = (0.16f, 0.36f), Tints = ("#ffffff", "#7fdcff"),
        },
        Smoke = new("effects/puff")
        {
            Speed = (0.8f, 2.6f), Drag = 0.93f, Spin = 60, Area = 0.8f, Size = (0.5f, 0.95f), Lifetime = (0.45f, 0.8f),
            SizeOverLife = new((0, 0.5f), (1, 1.2f, Ease.Out)), OpacityOverLife = new((0, 0.55f), (0.3f, 0.4f), (1, 0)),
        },
        Dust = new("effects/puff")
        {
            Speed = (0.5f, 1.6f), Drag = 0.93f, Spin = 60, Area = 0.6f, Size = (0.28f, 0.5f), Lifetime = (0.3f, 0.5f),
            SizeOverLife = new((0, 0.5f), (1, 1.2f, Ease.Out)), OpacityOverLife = new((0, 0.5f), (1, 0)),
        },
        Stars = new("effects/star_gold")
        {
            Speed = (3, 7.5f), Gravity = -9, Drag = 0.5f, Size = (0.2f, 0.36f), Lifetime = (0.6f, 0.95f),
        },
        Confetti = new("effects/confetti_1", "effects/confetti_2", "effects/confetti_3", "effects/confetti_4", "effects/confetti_5")
        {
            Speed = (3, 10), Gravity = -5, Drag = 0.9f, Spin = 540, Size = (0.14f, 0.24f), Lifetime = (0.9f, 1.5f),
            SizeOverLife = new((0, 1), (0.85f, 1), (1, 0)),
        },
        Splinters = new("effects/crumb_wood")
        {
            Speed = (2, 4.5f), Gravity = -11, Drag = 0.2f, Spin = 420, Size = (0.1f, 0.2f),
        },

        /// What a flying rocket leaves behind.
        Exhaust = new("effects/puff")
        {
            Speed = (0, 0.35f), Area = 0.15f, Spin = 60, Size = (0.26f, 0.42f), Lifetime = (0.3f, 0.6f),
            SizeOverLife = new((0, 0.6f), (1, 1.3f, Ease.Out)), OpacityOverLife = new((0, 0.6f), (1, 0)),
        },
        Glitter = new("effects/sparkle")
        {
            Shines = true, Speed = (0.2f, 1.6f), Area = 0.4f, Size = (0.12f, 0.34f), Lifetime = (0.3f, 0.65f), Tints = ("#fff0a8", "#ffb83a"),
        };
}
