using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Something that one has waited for flies to its place in a bow, turned and larger at first, with a tail of light.
/// It ends there whatever happens to the flight.
/// <param name="from">from its place, in units of the canvas</param>
/// <param name="bow">how far it swings aside half way</param>
public sealed class Arrival(Vector2 from, Vector2 bow, float after, Action? landed = null) : Visual, IAnimated
{
    const int TailParts = 14;
    const float TailStep = 0.022f;

    static readonly Color Light = Color.Parse("#ffb52e");

    [Inject(Optional = true)] readonly Pictures? pictures = null;

    float time = -after;

    public float Seconds { get; init; } = 0.7f;

    /// In degrees and as a factor, where it comes from.
    public float Turn { get; init; } = -16;
    public float Larger { get; init; } = 1.3f;

    /// What becomes of it where it lands: a piece stays as large as it is, an ingredient goes into the pot.
    public float Ends { get; init; } = 1;

    protected override void Created()
    {
        TakesPointer = false;
        Place();
    }

    void IAnimated.Animate()
    {
        time += Time.UnscaledDelta;
        Place();
        if (time < Seconds)
            return;
        Destroy();
        landed?.Invoke();
    }

    protected override void Destroyed()
    {
        if (!Object.IsAlive)
            return;
        time = Seconds;
        Place();
    }

    void Place()
    {
        var way = Way(time);
        Area.Nudge = At(way);
        Object.Rotation = Turn * (1 - way);
        Object.Scale = new(time < 0 ? 0 : Larger + (Ends - Larger) * way);
    }

    float Way(float at) => Ease.Smooth.Apply(Math.Clamp(at / Seconds, 0, 1));
    Vector2 At(float way) => from * (1 - way) + bow * (4 * way * (1 - way));

    protected override void Draw(DrawList list, float opacity)
    {
        if (time <= 0 || pictures is null || Object.Parent is not { } parent)
            return;
        var glow = pictures["effects/glow"];
        list.Use(glow.Texture);
        var home = new Vector2(Object.Position.X, Object.Position.Y) - Area.Nudge;
        // Where it slows down, its light would heap up.
        var light = 0.5f * (1 - Way(time) * Way(time));
        var size = Math.Max(Area.Size.X, Area.Size.Y) * 1.7f;
        for (var i = TailParts - 1; i >= 0; i--)
        {
            var share = 1 - i / (float)TailParts;
            var look = new Look(Light.WithAlpha(light * share)).Faded(opacity) with { Glow = 0.3f };
            list.Quad(parent.WorldMatrix, Rect.Around(home + At(Way(time - i * TailStep)), new(size * (0.3f + 0.7f * share))), glow.Picture, look);
        }
    }
}
