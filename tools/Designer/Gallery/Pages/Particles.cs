/*
 * Shows six particle systems side by side under one camera, with their settings written out as a
 * sample of what the system can do. Five stand still and are placed by At; the sixth hangs on a
 * star that Circle moves, since it emits by distance travelled. Magnet works on the last one after
 * the normal updates and writes into its live particles directly.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery.Pages;

/// Six ways of being many: a fountain, a burst, smoke, confetti, a trail behind something that moves,
/// and sparks that are steered one by one.
public sealed class Particles : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;

    /// <summary>
    /// The burst repeats each second, so now its second round is 0.4 seconds old. Its particles
    /// live at least 0.5 seconds and are all still there, while the first round is gone.
    /// </summary>
    public float SecondsToPicture => 1.4f;

    Sprite Of(string name) => pictures[$"effects/{name}"];

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 4.5f, Background = Color.Parse("#2c4670") });

        yield return At(-5.2f, 0.6f, new ParticleSystem(Of("bubble"))
        {
            Loops = true, Rate = 60, Lifetime = (1, 1.6f), Speed = (4, 6), Size = (0.1f, 0.35f), Gravity = new(0, -6),
            Shape = new(new(0.3f, 0.1f), Direction: 90, Spread: 14), OpacityOverLife = new((0, 0), (0.1f, 1), (0.8f, 1), (1, 0)),
        });
        yield return At(0, 1.8f, new ParticleSystem
        {
            Sprites = [Of("crumb_red"), Of("shard_red"), Of("sparkle")], Loops = true, Duration = 1, Bursts = [(0, 40)], Lifetime = (0.5f, 0.9f),
            Speed = (2, 6), Size = (0.15f, 0.35f), Rotation = (0, 360), Spin = (-300, 300), Gravity = new(0, -4), Drag = 0.8f,
            SizeOverLife = new((0, 1), (0.6f, 1), (1, 0)),
        });
        // Fourteen a second, living two seconds each, keep about 28 puffs in the air. They grow
        // from 0.4 to 1.5 of their size while they fade.
        yield return At(5.2f, 0.4f, new ParticleSystem(Of("puff"))
        {
            Loops = true, Rate = 14, Lifetime = 2, Speed = (0.8f, 1.2f), Size = (0.6f, 1), Rotation = (-20, 20), Shape = new(new(0.4f, 0.1f), Direction: 80, Spread: 15),
            SizeOverLife = new((0, 0.4f), (1, 1.5f)), OpacityOverLife = new((0, 0), (0.2f, 0.7f), (1, 0)),
        });
        // They start almost at rest, spread over a strip 4 wide and 0.2 high, so gravity does the
        // moving.
        yield return At(-4.4f, -1.4f, new ParticleSystem
        {
            Sprites = [Of("confetti_1"), Of("confetti_2"), Of("confetti_3"), Of("confetti_4"), Of("confetti_5")], Loops = true, Rate = 50, Lifetime = 2.4f,
            Speed = (0, 0.4f), Size = (0.18f, 0.26f), Rotation = (0, 360), Spin = (-400, 400), Gravity = new(0, -1.5f), Drag = 0.3f, Shape = new(new(4, 0.2f), IsRound: false),
        });
        // Needs no At, because Circle sets the position anew in each update. At a radius of 1.3
        // and 4 radians a second it travels 5.2 units a second, which makes about 73 particles.
        yield return new SceneObject("Comet", new Circle(), new SpriteRenderer(Of("star")), new ParticleSystem(Of("glow"))
        {
            Loops = true, RateOverDistance = 14, Lifetime = 0.8f, Speed = 0.1f, Size = 0.5f, Opacity = 0.5f, Glow = 1, SortingOrder = -1,
            Tints = (Color.Parse("#ffd060"), Color.Parse("#ff7040")), SizeOverLife = new((0, 1), (1, 0.1f)),
        });
        // Thirty a second for 1.5 seconds make 45 at a time, the number by which Magnet divides
        // its ring; the limit of 60 isn't reached. Change them together.
        yield return At(4.4f, -2.4f, new ParticleSystem(Of("star_gold"))
        {
            Loops = true, Rate = 30, Lifetime = 1.5f, Speed = (1, 3), Size = 0.3f, MaxParticles = 60,
        }, new Magnet());
    }

    static SceneObject At(float x, float y, params ReadOnlySpan<object> parts) => new("Particles", parts) { Position = new(x, y, 0) };

    sealed class Circle : Component, IUpdated
    {
        public void Update()
        {
            // Four radians a second make one round in about 1.6 seconds, around the point (0,
            // -2.4).
            var (sin, cos) = Math.SinCos(Time.Now * 4);
            Object.Position = new((float)cos * 1.3f, (float)sin * 1.3f - 2.4f, 0);
        }
    }

    /// After half their life particles forget where they flew and gather in a ring.
    sealed class Magnet : Component, ILateUpdated
    {
        public void LateUpdate()
        {
            var index = 0;
            // The loop variable is a reference, so setting Position changes the particle itself
            // and not a copy.
            foreach (ref var particle in Get<ParticleSystem>()!.Live)
            {
                // Young particles are counted too, so the place on the ring follows the place in
                // Live: index 0 is on the right, and 45 would be there again.
                var (sin, cos) = MathF.SinCos(index++ * MathF.Tau / 45);
                // Each frame covers a fifth of the way that is left, so after ten frames about a
                // tenth remains.
                if (particle.Age > 0.3f)
                    particle.Position = Vector3.Lerp(particle.Position, Object.WorldPosition + new Vector3(cos, sin, 0) * 1.2f, 0.2f);
            }
        }
    }
}
