using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Throws small pictures from the middle of its area, once, and is gone with the last of them.
/// <param name="near">how far they begin from each other, in units of the canvas</param>
public sealed class Burst(int count, float near, params string[] pictures) : Component, IUpdated
{
    [Inject] readonly Pictures all = null!;

    ParticleSystem system = null!;

    public Between Size { get; init; } = (30, 110);
    public Between Speed { get; init; } = (150, 900);
    public Between Lifetime { get; init; } = (0.4f, 1.1f);
    public float Gravity { get; init; }
    public float Spin { get; init; }

    /// Bits of a picture fly instead of whole ones.
    public Sprite[]? Bits { get; init; }

    /// Glints that spray from here and twinkle out.
    public static SceneObject Of(int count, float near) => new("Glints", new Area(), new Burst(count, near, "moments/glint"));

    protected override void Started() => Object.Add(system = new ParticleSystem
    {
        MovesParticles = true, Unscaled = true, Sprites = Bits ?? [.. pictures.Select(name => all[name])],
        Bursts = [(0, count)], Duration = 0.1f, Lifetime = Lifetime, Shape = new(new(near)), Speed = Speed, Drag = 0.9f, Gravity = new(0, -Gravity),
        Size = Size, Rotation = Spin > 0 ? (0, 360) : 0, Spin = (-Spin, Spin),
        SizeOverLife = new((0, 0.2f), (0.15f, 1), (1, 0.3f)), OpacityOverLife = new((0, 1), (0.6f, 1), (1, 0)),
    });

    void IUpdated.Update()
    {
        if (!system.HasLife)
            Object.Destroy();
    }
}
