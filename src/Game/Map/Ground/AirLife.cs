using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// What flies over a game level: gulls, whatever falls from the sky, and fireflies in the dark.
public sealed class AirLife(GameLevelSettings settings) : Component, IUpdated
{
    readonly record struct Gull(SceneObject View, SpriteRenderer Picture, Vector2 Middle, Vector2 Reach, float Speed, float Phase);

    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly LightController light = null!;

    /// Half the height of a view in which what falls is clear, and of one in which it hides nobody's face any more.
    const float Wide = 3, Near = 1.6f, Veil = 0.45f;

    readonly List<Gull> gulls = [];
    readonly List<ParticleSystem> falling = [];
    readonly SceneObject around = new("Around");
    readonly SceneObject fireflies = new("Fireflies");

    /// Rises from a chimney that is a part of its thing.
    public static SceneObject Smoke(Pictures pictures, Vector2 chimney) => new("Smoke", new ParticleSystem(pictures["effects/puff"])
    {
        Rate = 2.2f, Lifetime = (2.2f, 3f), Speed = (0.28f, 0.36f), Size = (0.16f, 0.24f), Shape = new(new(0.05f, 0.05f), Direction: 70, Spread: 14),
        SizeOverLife = new((0, 0.6f), (1, 2.4f)), OpacityOverLife = new((0, 0), (0.15f, 0.75f), (1, 0)),
        Loops = true, Clock = Ambience.Now, SortingOrder = MapOrder.Air,
    }) { Position = new(chimney, 0) };

    protected override void Created()
    {
        var (box, chance) = (settings.Box, new Random(settings.GameLevel));
        for (var i = 0; i < settings.Look.Gulls; i++)
        {
            // They keep to the shores.
            var (sin, cos) = MathF.SinCos(chance.NextSingle() * MathF.Tau);
            var picture = new SpriteRenderer(pictures["island/gull"]) { SortingOrder = MapOrder.Air };
            var view = new SceneObject("Gull", picture) { Scale = new(0.45f + 0.25f * chance.NextSingle()) };
            gulls.Add(new(view, picture, box.Centre + new Vector2(cos, sin) * box.Size * 0.44f, new(1.5f + 2 * chance.NextSingle(), 0.6f + chance.NextSingle()),
                0.12f + 0.12f * chance.NextSingle(), chance.NextSingle() * 9));
            Object.Add(view);
        }
        foreach (var name in settings.Look.Falling)
        {
            falling.Add(new(pictures[name])
            {
                Rate = 1.9f, Lifetime = (5f, 7f), Speed = (0.45f, 0.7f), Size = (0.17f, 0.34f), Spin = (-40, 40),
                    Shape = new(new(16, 10), Direction: 262, Spread: 16), Loops = true, Clock = Ambience.Now,
                OpacityOverLife = new((0, 0), (0.12f, 1), (0.85f, 1), (1, 0)), SortingOrder = MapOrder.Air + 1,
            });
            around.Add(new SceneObject("Falling", falling[^1]) { Position = new(0, 1, 0) });
        }
        fireflies.Add(new ParticleSystem(pictures["effects/glow"])
        {
            Rate = 14, Lifetime = (2.5f, 4f), Speed = (0.05f, 0.2f), Size = (0.07f, 0.13f), Shape = new(new(12, 6)),
                Loops = true, Clock = Ambience.Slow, Glow = 1, SortingOrder = MapOrder.Night + 1,
            OpacityOverLife = new((0, 0), (0.3f, 1), (0.6f, 0.35f), (0.8f, 1), (1, 0)), Tints = (Color.Parse("#fff3a0"), Color.Parse("#c8ff9a")),
        });
        around.Add(fireflies);
        Object.Add(around);
        light.OnChanged += ShowFireflies;
        ShowFireflies(light.IsEnabled);
    }

    protected override void Destroyed() => light.OnChanged -= ShowFireflies;

    void ShowFireflies(bool isDark) => fireflies.Active = isDark;

    void IUpdated.Update()
    {
        if (Camera.Main(Stage) is { } camera)
        {
            around.Position = camera.Object.Position with { Z = 0 };
            var clear = Math.Clamp((camera.Size - Near) / (Wide - Near), 0, 1);
            foreach (var kind in falling)
                kind.Tint = Color.White.WithAlpha(Veil + (1 - Veil) * clear);
        }
        var now = Ambience.Now(Time);
        foreach (var (view, picture, middle, reach, speed, phase) in gulls)
        {
            var (sin, cos) = MathF.SinCos(now * speed + phase);
            view.Position = new(middle + new Vector2(cos, sin) * reach + new Vector2(0, 0.06f * MathF.Sin(now * 2.1f + phase)), 0);
            picture.FlipX = sin > 0;
        }
    }
}
