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

    /// Light things float, everything else drops.
    static readonly string[] Light = ["effects/puff", "effects/bubble", "effects/petal", "effects/leaf"];

    [Inject] readonly Pictures pictures = null!;

    readonly Dictionary<string, ParticleSystem> systems = [];
    ParticleSystem flash = null!;

    public void Install(Container container) => container.Bind(this);

    protected override void Created() => flash = Object.Add(new ParticleSystem(pictures["effects/glow"])
    {
        SortingOrder = BoardOrder.Crumbs - 1, Glow = 1, PlaysWhenTurnedOn = false,
        Lifetime = 0.28f, Speed = 0, Size = (1.5f, 1.7f),
        SizeOverLife = new((0, 0.5f), (1, 1.25f, Ease.Out)), OpacityOverLife = new((0, 0.7f), (1, 0)),
    });

    public void Burst(ItemLook look, Vector3 at, bool isLast)
    {
        if (isLast)
        {
            flash.Tints = (look.FlashColour, look.FlashColour);
            flash.Emit(1, at);
        }
        var number = isLast ? Last : Hit;
        foreach (var picture in look.CrumbPictures)
            SystemOf(picture).Emit(Math.Max(1, number / look.CrumbPictures.Length), at);
    }

    ParticleSystem SystemOf(string picture)
    {
        if (systems.TryGetValue(picture, out var system))
            return system;
        var floats = Light.Contains(picture);
        var sprite = pictures[picture];
        var size = Math.Min(sprite.Size.Y, floats ? 0.6f : 0.3f);
        return systems[picture] = Object.Add(new ParticleSystem(sprite)
        {
            SortingOrder = BoardOrder.Crumbs, PlaysWhenTurnedOn = false,
            Shape = new(new Vector2(0.45f)), Size = (size * 0.45f, size * 0.9f),
            Lifetime = floats ? (0.5f, 0.9f) : (0.35f, 0.6f), Speed = floats ? (0.6f, 2) : (1.5f, 4.2f),
            Gravity = new(0, floats ? -1.2f : -11), Drag = floats ? 0.7f : 0.2f,
            Rotation = (0, 360), Spin = (-420, 420),
            SizeOverLife = new((0, 1), (0.6f, 0.9f), (1, 0)),
        });
    }
}
