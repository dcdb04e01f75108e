using System.Numerics;

namespace Cloudlift.Engine.Drawing.Particles;

/// One live particle. Whoever gets hold of it through <see cref="ParticleSystem.Live"/> may change anything.
public struct Particle
{
    /// In the world, or around the system's object when the system moves its particles along.
    public Vector3 Position;

    /// In units a second.
    public Vector3 Velocity;

    /// Width and height in units, before the curve over its life.
    public Vector2 StartSize;

    /// In degrees, and degrees a second.
    public float Rotation, Spin;

    public Color StartTint;

    /// In seconds: its whole life, and what is left of it. At 0 it disappears.
    public float Lifetime, RemainingLifetime;

    /// Its own picture; none is the system's.
    public Sprite? Sprite;

    public readonly float Age => Lifetime - RemainingLifetime;
}
