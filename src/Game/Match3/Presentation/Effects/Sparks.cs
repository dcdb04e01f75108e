using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Throws sparks, smoke and confetti. One particle system for each look serves the whole board.
public sealed class Sparks : Component, IInstaller
{
    /// Of one look. However much explodes at once, the board can be read, and the graphics card keeps up.
    const int Most = 220;

    [Inject] readonly Pictures pictures = null!;

    readonly Dictionary<SparkLook, ParticleSystem> systems = [];

    public void Install(Container container) => container.Bind(this);

    public void Emit(SparkLook look, int number, Vector3 at) => SystemOf(look).Emit(number, at);

    ParticleSystem SystemOf(SparkLook look)
    {
        if (systems.TryGetValue(look, out var system))
            return system;
        return systems[look] = Object.Add(new ParticleSystem(pictures[look.Pictures[0]])
        {
            Sprites = look.Pictures.Length > 1 ? [.. look.Pictures.Select(name => pictures[name])] : [],
            SortingOrder = look.Shines ? BoardOrder.Crumbs + 1 : BoardOrder.Crumbs, Glow = look.Shines ? 0.35f : 0,
            PlaysWhenTurnedOn = false, MaxParticles = Most, Shape = new(new Vector2(look.Area)),
            Size = look.Size, Lifetime = look.Lifetime, Speed = look.Speed, Gravity = new(0, look.Gravity), Drag = look.Drag,
            Rotation = (0, 360), Spin = (-look.Spin, look.Spin), Tints = (Color.Parse(look.Tints.One), Color.Parse(look.Tints.Other)),
            SizeOverLife = look.SizeOverLife, OpacityOverLife = look.OpacityOverLife,
        });
    }
}
