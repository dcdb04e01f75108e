using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// A small light that runs over the ground the way things fall, and shows itself only while it runs.
public sealed class GravityBolideView : Component, ILateUpdated
{
    const float FadeSeconds = 0.25f;

    BolideVisualFactory factory = null!;
    GravityBolide? marker;
    SceneObject glow = null!;
    ParticleSystem trail = null!;
    float seen;

    internal static ParticleSystem Trail(Sprite light) => new(light)
    {
        SortingOrder = BoardOrder.Fixtures, Loops = true, PlaysWhenTurnedOn = false, RateOverDistance = 12, Speed = 0,
        Lifetime = (0.4f, 0.6f), Size = 0.3f, Glow = 1, SizeOverLife = new((0, 1), (1, 0.2f)), OpacityOverLife = new((0, 0.35f), (1, 0)),
        Tints = (Color.Parse("#9fdcff"), Color.Parse("#d8f4ff")),
    };

    internal void Init(BolideVisualFactory owner, GravityBolide what)
    {
        (factory, marker, seen) = (owner, what, 0);
        glow = Object.Child("Glow")!;
        trail = Object.Child("Trail")!.Need<ParticleSystem>();
        LateUpdate();
    }

    public void LateUpdate()
    {
        if (marker is null)
            return;
        if (marker.IsOver)
        {
            marker = null;
            trail.StopEmitting();
            factory.Free(this);
            return;
        }
        Object.Position = new(marker.Position, 0);
        if (marker.IsMoving != trail.IsEmitting)
            if (marker.IsMoving)
                trail.Play();
            else
                trail.StopEmitting();
        var wanted = marker.IsMoving ? 1 : 0;
        if (seen == wanted)
            return;
        seen = Math.Clamp(seen + (marker.IsMoving ? 1 : -1) * Time.Delta / FadeSeconds, 0, 1);
        glow.Need<SpriteRenderer>().Opacity = 0.7f * seen;
    }
}
