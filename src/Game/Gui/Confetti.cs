using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Shoots paper over everything from the lower corners of its area, once, as soon as it is there.
public sealed class Confetti : Component
{
    [Inject] readonly Pictures pictures = null!;

    protected override void Started()
    {
        Sprite[] papers = [.. Enumerable.Range(1, 5).Select(i => pictures[$"effects/confetti_{i}"])];
        var room = Area.Of(Object).Rect;
        // It reaches the top of any window in the same time.
        var height = room.Height / 1080;
        foreach (var (x, direction) in new[] { (room.X, 66f), (room.X + room.Width, 114f) })
            Object.Add(new SceneObject("Cannon", new ParticleSystem
            {
                // In units of the canvas, as all of this.
                MovesParticles = true, Unscaled = true,
                Sprites = papers, Bursts = [(0.1f, 70), (0.35f, 50)], Duration = 0.5f, Lifetime = (2.2f, 4),
                Shape = new(new(60), Direction: direction, Spread: 20), Speed = (900 * height, 2500 * height), Drag = 0.72f, Gravity = new(0, -900 * height),
                Size = (22, 40), Rotation = (0, 360), Spin = (-540, 540), OpacityOverLife = new((0, 1), (0.8f, 1), (1, 0)),
            }) { Position = new(x, room.Y, 0) });
    }
}
