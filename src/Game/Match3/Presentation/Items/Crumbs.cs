using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The bits that fly off pieces, and the light when they go. One particle system for each picture serves the whole board.
public sealed class Crumbs : Component, IInstaller
{
    /// How many, all pictures together.
    const int Hit = 5, Last = 8;

    /// Lights at once. When more goes, the explosion itself is brighter than all of them.
    const int MostLights = 25;

    /// Light things float and melt away, so that what lay below them is seen; everything else drops.
    static readonly string[] Floating = ["effects/puff", "effects/bubble", "effects/petal", "effects/leaf"];

    [Inject] readonly Pictures pictures = null!;

    readonly Dictionary<string, ParticleSystem> systems = [];
    ParticleSystem flash = null!, ring = null!;

    public void Install(Container container) => container.Bind(this);

    protected override void Created()
    {
        flash = Light("effects/glow", 0.26f, new((0, 0.8f), (1, 1.8f, Ease.Out)));
        ring = Light("effects/shock_ring", 0.17f, new((0, 1), (1, 1.6f, Ease.Out)));
    }

    /// It covers more than it shines: so it keeps its colour on the blue ground.
    ParticleSystem Light(string picture, float seconds, Curve size) => Object.Add(new ParticleSystem(pictures[picture])
    {
        SortingOrder = BoardOrder.Crumbs - 1, Glow = 0.3f, PlaysWhenTurnedOn = false, MaxParticles = MostLights,
        Lifetime = seconds, Speed = 0, Size = 1, SizeOverLife = size, OpacityOverLife = new((0, 0.65f), (1, 0)),
    });

    public void Burst(ItemLook look, Vector3 at, bool bursts)
    {
        if (bursts)
        {
            flash.Tints = ring.Tints = (look.FlashColour, look.FlashColour);
            flash.Emit(1, at);
            ring.Emit(1, at);
        }
        var number = bursts ? Last : Hit;
        foreach (var picture in look.CrumbPictures)
        {
            var system = SystemOf(picture);
            var made = system.Emit(Math.Max(1, number / look.CrumbPictures.Length), at);
            foreach (ref var crumb in system.Live[^made..])
                crumb.Velocity = Vector3.Normalize(crumb.Position - at) * crumb.Velocity.Length();
        }
    }

    ParticleSystem SystemOf(string picture)
    {
        if (systems.TryGetValue(picture, out var system))
            return system;
        var floats = Floating.Contains(picture);
        var sprite = pictures[picture];
        var size = Math.Min(sprite.Size.Y, floats ? 0.6f : 0.3f);
        return systems[picture] = Object.Add(new ParticleSystem(sprite)
        {
            SortingOrder = BoardOrder.Crumbs, PlaysWhenTurnedOn = false,
            Shape = new(new Vector2(0.75f)), Size = (size * 0.5f, size),
            Lifetime = floats ? (0.4f, 0.7f) : (0.35f, 0.6f), Speed = floats ? (1.2f, 2.8f) : (2, 5),
            Gravity = new(0, floats ? -1.2f : -11), Drag = floats ? 0.7f : 0.2f,
            Rotation = (0, 360), Spin = (-420, 420),
            SizeOverLife = floats ? new((0, 0.8f), (1, 1.1f, Ease.Out)) : new((0, 1), (0.6f, 0.9f), (1, 0)),
            OpacityOverLife = floats ? new((0, 0.9f), (0.3f, 0.65f), (1, 0)) : null,
        });
    }
}
