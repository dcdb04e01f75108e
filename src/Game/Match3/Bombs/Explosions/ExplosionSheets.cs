using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.EffectLook;

namespace Cloudlift.Game.Match3;

/// What explosions look and sound like.
static class ExplosionSheets
{
    /// The others sound like the bomb that went off.
    public static readonly IReadOnlyDictionary<ComponentType, M3SoundEvent> Sounds = new Dictionary<ComponentType, M3SoundEvent>
    {
        [ComponentType.Of<PlaneExplodedComponent>()] = M3SoundEvent.BoomerangStart,
        [ComponentType.Of<RocketExplodedComponent>()] = M3SoundEvent.CollectRocket,
        [ComponentType.Of<ComboBombComponent>()] = M3SoundEvent.ComboBombBomb,
        [ComponentType.Of<RainbowComboBombComponent>()] = M3SoundEvent.ComboRainbow,
    };

    public static readonly EffectLook[] Looks =
    [
        Of<Bomb5ItemComponent>("BombExplosion", M3Setting.BombExplosionAnimationSpeed,
            [Heat("#ff7a1a", 2.6f), Swell("bomb"),
             Flash("#ff7a1a", 6.6f, 0.5f, Fuse), Ring("#ffc766", 6, 0.42f, Fuse), Core("#ff8c22", 3.8f, 0.34f, Fuse),
             Rays("#ffd07a", 5.2f, at: Fuse), Core("#fff0b0", 2.1f, 0.2f, Fuse)],
            [EffectBurst.Jolt(0.07f, Fuse), (Fuse, SparkLook.Smoke, 9), (Fuse, SparkLook.Embers, 26), (Fuse, SparkLook.Stars, 6)])
            .With(new(BombAreaHelper.Bomb5Area) { HighlightStartDelay = Fuse - 0.05f, HighlightDistanceDelay = 0.05f,
                HighlightDuration = 0.6f, ShadowDuration = Fuse }, Push(4, 1, startDelay: Fuse)),

        Of<ComboBombComponent>("BombBomb_Explosion", M3Setting.ComboBombExplosionAnimationSpeed,
            [Heat("#ff7418", 4), Swell("bomb", 1.35f),
             Flash("#ff7418", 10, 0.7f, Fuse), Ring("#ffc766", 8.6f, 0.5f, Fuse), Ring("#ff7a3a", 9.4f, 0.6f, Fuse + 0.09f, 0.7f),
             Core("#ff7e1c", 6.4f, 0.45f, Fuse), Rays("#ffd88a", 8.4f, 0.7f, Fuse), Core("#ffeeb0", 3.6f, 0.28f, Fuse)],
            [EffectBurst.Jolt(0.15f, Fuse), (Fuse, SparkLook.Smoke, 18), (Fuse, SparkLook.Embers, 48),
             (Fuse, SparkLook.Stars, 14), (Fuse, SparkLook.Confetti, 24)])
            .With(new(BombAreaHelper.ComboBombArea) { HighlightStartDelay = Fuse - 0.05f, HighlightDistanceDelay = 0.06f,
                HighlightDuration = 0.7f, ShadowDuration = Fuse }, Push(6, 1.5f, startDelay: Fuse)),

        Of<BombRocketExplosionComponent>("BombRocket_Explosion", M3Setting.RocketBombExplosionAnimationSpeed,
            [Flash("#ff7418", 6.5f, 0.5f), Ring("#ffc766", 5, 0.4f), Core("#ff8c22", 3.6f, 0.3f),
             new("effects/glow", "#ffd070", new((0, 1.2f), (0.12f, 3, Ease.Out), (0.5f, 2)), new((0, 1), (0.5f, 0))) { Stretch = 5 },
             new("effects/glow", "#ffd070", new((0, 1.2f), (0.12f, 3, Ease.Out), (0.5f, 2)), new((0, 1), (0.5f, 0))) { Stretch = 5, Angle = 90 },
             Core("#fff0b0", 2.2f)],
            [EffectBurst.Jolt(0.12f), (SparkLook.Smoke, 10), (SparkLook.Embers, 34), (SparkLook.Confetti, 16)])
            .With(new(BombAreaHelper.Bomb5Area) { HighlightDistanceDelay = 0.05f, HighlightDuration = 0.6f, ShadowDuration = 0.25f }),

        Of<PlaneComboExplodedComponent>("BoomerangDoubleBlast", M3Setting.PlaneComboAnimationSpeed,
            [Flash("#6fd0ff", 4.6f, 0.45f), Ring("#d8f4ff", 4.2f, 0.45f), Rays("#c8f0ff", 3.8f, 0.5f), Core("#ffffff", 1.8f)],
            [EffectBurst.Jolt(0.04f), (SparkLook.Smoke, 9), (SparkLook.Frost, 20), (SparkLook.Stars, 9)])
            .With(new(BombAreaHelper.PlaneComboArea) { HasShadow = false, HighlightDistanceDelay = 0.06f, HighlightDuration = 0.6f }),

        Of<PlaneExplodedComponent>("BoomerangCrossBlast", M3Setting.PlaneExplosionAnimationSpeed,
            [Flash("#6fd0ff", 3.4f, 0.35f), Ring("#d8f4ff", 3.1f, 0.36f, 0.1f), Core("#ffffff", 1.3f)],
            [(SparkLook.Smoke, 6), (SparkLook.Frost, 12)])
            .With(new(BombAreaHelper.PlaneArea) { HasShadow = false, HighlightStartDelay = -0.1f, HighlightDuration = 0.6f }),

        .. Rocket(0), .. Rocket(1),

        Of<PointBombComponent>("Plane_Explosion", M3Setting.PointExplosionAnimationSpeed,
            [Flash("#ff8f4a", 3, 0.35f), Ring("#ffe2b0", 2.6f, 0.34f), Rays("#fff0c8", 2.4f, 0.35f), Core("#ffe89a", 1.3f)],
            [EffectBurst.Jolt(0.03f), (SparkLook.Dust, 5), (SparkLook.Embers, 12), (SparkLook.Stars, 3)]),

        // Beside the blow of a point bomb: the hammer itself comes down on the cell.
        Of<MiniHammerBombComponent>("MiniHammer_Blow", M3Setting.PointExplosionAnimationSpeed,
            [new("items/miniHammerBooster", "#ffffff", new((0, 1.5f), (0.3f, 1.5f)), new((0, 1), (0.16f, 1), (0.26f, 0))) { Glow = 0, Angle = 40, Turn = 520 }],
            [])
            with { Offset = new(0.6f, 0.2f) },

        // The bombs gather light until everything goes, 1.2 s later (RainbowComboStartDelay), in a ring as fast as the wave.
        Of<RainbowComboBombComponent>("RainbowBombDoubleExp", M3Setting.RainbowComboAnimationSpeed,
            [new("effects/glow", "#b890ff", new((0, 1), (1.1f, 6.5f, Ease.In), (1.2f, 2)), new((0, 0), (0.3f, 0.6f), (1.1f, 1), (1.22f, 0))),
             new("effects/rays", "#ffd0f4", new((0, 0.5f), (1.1f, 7, Ease.In), (1.2f, 1)), new((0, 0), (0.3f, 0.6f), (1.1f, 0.9f), (1.22f, 0))) { Turn = 220 },
             new("effects/rays", "#a8f0ff", new((0, 0.5f), (1.1f, 5.5f, Ease.In), (1.2f, 1)),
                 new((0, 0), (0.3f, 0.6f), (1.1f, 0.9f), (1.22f, 0))) { Turn = -160 },
             new("board/diskoBall", "#ffffff", new((0, 1.1f), (0.25f, 1.5f, Ease.Overshoot), (1.05f, 1.9f), (1.2f, 0.2f, Ease.In)),
                 new((0, 1), (1.15f, 1), (1.2f, 0))) { Glow = 0, Turn = 120 },
             Flash("#b06cff", 11, 0.6f, 1.2f), Core("#ffffff", 4, 0.25f, 1.2f),
             Wave("#ff4f9a", 1.2f), Wave("#ffb52e", 1.245f), Wave("#5fe06a", 1.29f), Wave("#3fb4ff", 1.335f), Wave("#a45cff", 1.38f)],
            [new(0.15f, SparkLook.Frost, 14), new(0.5f, SparkLook.Frost, 18), new(0.85f, SparkLook.Embers, 22),
             EffectBurst.Jolt(0.2f, 1.2f), new(1.2f, SparkLook.Confetti, 90), new(1.2f, SparkLook.Embers, 50), new(1.3f, SparkLook.Stars, 24)])
            .With(force: Push(7, 1.2f, waveDelay: 0.03f, startDelay: 1.15f)),
    ];

    /// One colour of the rainbow that runs over the whole board.
    static EffectLight Wave(string colour, float at) =>
        new("effects/shock_ring", colour, new((at, 0.5f), (at + 0.5f, 20, Ease.Linear)), new((at, 0.95f), (at + 0.25f, 0.8f), (at + 0.5f, 0))) { Glow = 0.25f };

    /// Lying or standing: the streak goes the way that its two halves fly.
    static EffectLook[] Rocket(int layer) =>
    [
        Of<RocketExplodedComponent>("HDoubleRocket", layer == 0 ? M3Setting.HorizontalExplosionAnimationSpeed : M3Setting.VerticalExplosionAnimationSpeed,
            [Flash("#ff8a3a", 3, 0.35f),
             new("effects/glow", "#ffe0a0", new((0, 0.8f), (0.14f, 1.7f, Ease.Out), (0.34f, 1)), new((0, 1), (0.34f, 0))) { Stretch = 3, Angle = layer * 90 },
             Core("#ffe89a", 1.3f)],
            [EffectBurst.Jolt(0.035f), (SparkLook.Dust, 6), (SparkLook.Embers, 12)], layer)
            .With(new(BombAreaHelper.PointBombArea) { HasShadow = false, HighlightStartDelay = -0.1f, HighlightDuration = 0.6f }),
    ];

    // ---- What most of them are made of

    static EffectLight Rays(string colour, float size, float seconds = 0.5f, float at = 0, float turn = 60) =>
        new("effects/rays", colour, new((at, size * 0.4f), (at + seconds, size, Ease.Out)),
            new((at, 0), (at + seconds * 0.15f, 0.85f), (at + seconds, 0))) { Turn = turn };

    /// The hot middle: a solid disc that is gone in a moment.
    static EffectLight Core(string colour, float size, float seconds = 0.2f, float at = 0) =>
        new("effects/disc", colour, new((at, size * 0.6f), (at + seconds * 0.4f, size, Ease.Out), (at + seconds, size * 0.5f, Ease.In)),
            new((at, 0.95f), (at + seconds, 0, Ease.In))) { Glow = 0.3f };

    /// The bomb itself, before it bursts.
    static EffectLight Swell(string picture, float from = 1) =>
        new($"board/{picture}", "#ffffff", new((0, from * 1.12f), (Fuse, from * 1.6f, Ease.Out)), new((0, 1), (Fuse, 1), (Fuse + 0.05f, 0))) { Glow = 0 };

    /// What gathers in it meanwhile.
    static EffectLight Heat(string colour, float size) =>
        new("effects/glow", colour, new((0, size * 0.3f), (Fuse, size, Ease.In)),
            new((0, 0), (Fuse * 0.4f, 0.5f), (Fuse, 0.95f), (Fuse + 0.08f, 0))) { Glow = 0.5f };

    /// How long an area bomb swells: the pieces around it go right after that, as the ring reaches them.
    const float Fuse = 0.16f;

    static EffectLook Of<TKind>(string name, M3Setting speed, EffectLight[] lights, EffectBurst[] bursts, int layer = 0) =>
        new(name, speed, new(ComponentType.Of<TKind>(), layer)) { Lights = lights, Bursts = bursts };

    static EffectLook With(this EffectLook look, BombExplosionCellsHighlight? cells = null, ForceExplosionAsset? force = null) =>
        look with { CellsHighlight = cells, ForceExplosion = force };
}
