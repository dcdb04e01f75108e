using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing.Particles;

/// Where new particles appear around the object, and which way they fly.
/// <param name="Size">Of the area, in units.</param>
/// <param name="IsRound">An ellipse instead of a box.</param>
/// <param name="Direction">In degrees; 0 is to the right, 90 up.</param>
/// <param name="Spread">How far from the direction they may stray, to both sides; 180 is everywhere.</param>
public readonly record struct EmissionShape(Vector2 Size, bool IsRound = true, float Direction = 90, float Spread = 180);

/// Many small pictures that live for a while: sparks, smoke, confetti, flying rewards.
/// All of them are at hand in <see cref="Live"/>, to be read and steered.
public sealed class ParticleSystem : Drawable, IUpdated
{
    /// By a clock of its own: what was switched off meanwhile goes on where it was.
    const float LongestStep = 0.1f;

    Particle[] particles = new Particle[16];
    Random random = Random.Shared;
    int count;

    /// How many have come in this frame, and which one it is: they are seen where they begin, however late it is.
    int newcomers, newcomersFrame;
    float due;
    int burstsDone;
    Vector2 lastPlace;
    float? lastTime;

    public ParticleSystem() { }
    public ParticleSystem(Sprite? sprite) => Sprite = sprite;

    // ---- What new particles are like

    public Sprite? Sprite { get; set; }

    /// Each new particle takes one of these instead, when there are any.
    public Sprite[] Sprites { get; set; } = [];

    public Between Lifetime { get; set; } = 1;
    public Between Speed { get; set; } = 1;

    /// The height in units; the width follows the picture.
    public Between Size { get; set; } = 0.3f;

    public Between Rotation { get; set; }
    public Between Spin { get; set; }

    /// Any colour between the two.
    public (Color One, Color Other) Tints { get; set; } = (Color.White, Color.White);

    public EmissionShape Shape { get; set; } = new(Vector2.Zero);

    // ---- How they live

    /// Added to every velocity, in units a second, each second.
    public Vector2 Gravity { get; set; }

    /// The share of its speed that a particle loses in a second.
    public float Drag { get; set; }

    /// Factors over a life that runs from 0 to 1.
    public Curve? SizeOverLife { get; set; }
    public Curve? OpacityOverLife { get; set; }

    /// Particles stay with the object when it moves, instead of where they were born.
    public bool MovesParticles { get; set; }

    /// Ignores the time scale, as windows over the board need.
    public bool Unscaled { get; set; }

    /// Goes by this time instead: one that moves in steps lets the picture rest in between.
    public Func<GameTime, float>? Clock { get; set; }

    public float SimulationSpeed { get; set; } = 1;

    // ---- When they come

    public bool PlaysWhenTurnedOn { get; set; } = true;

    /// In seconds. New ones come this long, again and again if it loops.
    public float Duration { get; set; } = 1;
    public bool Loops { get; set; }

    /// New ones a second, and for each unit that the object moves.
    public float Rate { get; set; }
    public float RateOverDistance { get; set; }

    /// Many at once, at these seconds of each round, in order.
    public (float Time, int Count)[] Bursts { get; set; } = [];

    public int MaxParticles { get; set; } = 1000;

    // ---- State

    /// The live ones, oldest first. Valid until the next emission or frame.
    public Span<Particle> Live => particles.AsSpan(0, count);
    public int ParticleCount => count;

    public bool IsPlaying { get; private set; }
    public bool IsPaused { get; set; }
    public bool IsEmitting { get; private set; }

    /// New ones may still come, or old ones are still there.
    public bool HasLife => IsEmitting || count > 0;

    /// Seconds since it began to play.
    public float PlayTime { get; set; }

    // ---- Operations. With children: also the systems below this one's object.

    public void Play(bool withChildren = true)
    {
        if (!IsEmitting)
        {
            if (!IsPlaying || !Loops && PlayTime >= Duration)
                Rewind();
            IsPlaying = IsEmitting = true;
            lastPlace = Place;
        }
        IsPaused = false;
        if (withChildren)
            ForChildren(static s => s.Play(false));
    }

    /// What lives, lives on.
    public void StopEmitting(bool withChildren = true)
    {
        IsEmitting = false;
        if (withChildren)
            ForChildren(static s => s.StopEmitting(false));
    }

    /// Stops, and removes all particles.
    public void Clear(bool withChildren = true)
    {
        IsEmitting = IsPlaying = false;
        Array.Clear(particles, 0, count);
        count = newcomers = 0;
        Rewind();
        if (withChildren)
            ForChildren(static s => s.Clear(false));
    }

    /// New ones at once, whether it plays or not. Returns how many there was room for.
    public int Emit(int number, Vector3? at = null)
    {
        var made = 0;
        for (; made < number && count < MaxParticles; made++)
            Add(Create(at));
        return made;
    }

    /// One that was made by hand; false when there is no room.
    public bool Emit(in Particle particle)
    {
        if (count >= MaxParticles)
            return false;
        Add(particle);
        return true;
    }

    protected override void TurnedOn()
    {
        // Of its own, so that what is seen never changes the game's luck, and looks the same each time.
        random = new Random((int)Id);
        if (PlaysWhenTurnedOn)
            Play(withChildren: false);
    }

    protected override void TurnedOff() => Clear(withChildren: false);

    public void Update()
    {
        var seconds = Unscaled ? Time.UnscaledDelta : Time.Delta;
        if (Clock?.Invoke(Time) is { } now)
            (seconds, lastTime) = (Math.Clamp(now - (lastTime ?? now), 0, LongestStep), now);
        if (!IsPaused && (IsPlaying || count > 0))
            Simulate(seconds);
    }

    // ---- Simulation

    Vector2 Place => Object.WorldPosition is var place ? new Vector2(place.X, place.Y) : default;

    void Rewind()
    {
        PlayTime = due = 0;
        burstsDone = 0;
    }

    void Simulate(float seconds)
    {
        seconds *= SimulationSpeed;
        if (seconds <= 0)
            return;
        Age(seconds);
        if (IsEmitting)
            Emit(seconds);
        else if (count == 0)
            IsPlaying = false;
    }

    void Age(float seconds)
    {
        var kept = 0;
        var pull = new Vector3(Gravity * seconds, 0);
        var slow = Drag > 0 ? MathF.Pow(1 - Math.Min(Drag, 0.999f), seconds) : 1;
        var old = newcomersFrame == Time.Frame ? count - newcomers : count;
        for (var i = 0; i < old; i++)
        {
            ref var particle = ref particles[i];
            particle.RemainingLifetime -= seconds;
            if (particle.RemainingLifetime <= 0)
                continue;
            particle.Velocity = (particle.Velocity + pull) * slow;
            particle.Position += particle.Velocity * seconds;
            particle.Rotation += particle.Spin * seconds;
            if (kept != i)
                particles[kept] = particle;
            kept++;
        }
        Array.Copy(particles, old, particles, kept, count - old);
        kept += count - old;
        Array.Clear(particles, kept, count - kept);
        count = kept;
    }

    void Emit(float seconds)
    {
        PlayTime += seconds;
        var place = Place;
        due += Rate * seconds + RateOverDistance * Vector2.Distance(place, lastPlace);
        lastPlace = place;
        if (due >= 1)
        {
            var number = (int)due;
            due -= number;
            Emit(number);
        }
        while (true)
        {
            while (burstsDone < Bursts.Length && PlayTime >= Bursts[burstsDone].Time)
                Emit(Bursts[burstsDone++].Count);
            if (PlayTime < Duration)
                return;
            if (!Loops || Duration <= 0)
            {
                IsEmitting = false;
                return;
            }
            PlayTime -= Duration;
            burstsDone = 0;
        }
    }

    Particle Create(Vector3? at)
    {
        var shape = Shape;
        var offset = new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
        if (shape.IsRound)
        {
            var (sin, cos) = MathF.SinCos(random.NextSingle() * MathF.Tau);
            offset = new Vector2(cos, sin) * (MathF.Sqrt(random.NextSingle()) / 2);
        }
        offset *= shape.Size;
        var (up, along) = MathF.SinCos((shape.Direction + (random.NextSingle() * 2 - 1) * shape.Spread) * (MathF.PI / 180));
        var velocity = new Vector2(along, up) * Speed.Pick(random);

        Vector3 position;
        if (MovesParticles)
            position = new Vector3(offset, 0) + (at ?? Vector3.Zero);
        else
        {
            var matrix = Object.WorldMatrix;
            var centre = at ?? Object.WorldPosition;
            position = centre + new Vector3(Vector2.TransformNormal(offset, matrix), 0);
            velocity = Vector2.TransformNormal(velocity, matrix);
        }
        var sprite = Sprites.Length > 0 ? Sprites[random.Next(Sprites.Length)] : Sprite;
        var height = Size.Pick(random) * (MovesParticles ? 1 : Math.Abs(Object.WorldScale.Y));
        var life = Lifetime.Pick(random);
        return new Particle
        {
            Position = position,
            Velocity = new Vector3(velocity, 0),
            StartSize = new Vector2(height * (sprite is null ? 1 : sprite.Size.X / sprite.Size.Y), height),
            Rotation = Rotation.Pick(random),
            Spin = Spin.Pick(random),
            StartTint = Color.Lerp(Tints.One, Tints.Other, random.NextSingle()),
            Lifetime = life,
            RemainingLifetime = life,
            Sprite = Sprites.Length > 0 ? sprite : null,
        };
    }

    void Add(in Particle particle)
    {
        if (count == particles.Length)
            Array.Resize(ref particles, count * 2);
        particles[count++] = particle;
        (newcomers, newcomersFrame) = (newcomersFrame == Time.Frame ? newcomers + 1 : 1, Time.Frame);
    }

    void ForChildren(Action<ParticleSystem> call)
    {
        for (var i = 0; i < Object.Children.Count; i++)
            foreach (var system in Object.Children[i].CollectBelow<ParticleSystem>())
                call(system);
    }

    // ---- Drawing

    protected internal override Texture? MainTexture => Sprites.Length > 0 ? Sprites[0].Texture : Sprite?.Texture;

    protected internal override void Draw(DrawList list)
    {
        var around = MovesParticles ? Object.WorldMatrix : Matrix3x2.Identity;
        var own = Tint;
        for (var i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            if ((particle.Sprite ?? Sprite) is not { } sprite)
                continue;
            var life = particle.Lifetime > 0 ? Math.Clamp(particle.Age / particle.Lifetime, 0, 1) : 0;
            var size = particle.StartSize * (SizeOverLife?.Evaluate(life) ?? 1);
            var tint = particle.StartTint * own;
            if (OpacityOverLife is not null)
                tint = tint.WithAlpha(tint.A * OpacityOverLife.Evaluate(life));
            if (tint.A <= 0 || size == Vector2.Zero)
                continue;
            var look = Look;
            look.Tint = tint.Packed;

            var place = particle.Rotation == 0 ? Matrix3x2.Identity : Matrix3x2.CreateRotation(particle.Rotation * (MathF.PI / 180));
            (place.M31, place.M32) = (particle.Position.X, particle.Position.Y);
            list.Use(sprite.Texture, Material, Own);
            list.Quad(MovesParticles ? place * around : place, Rect.Around(Vector2.Zero, size), sprite.Picture, look);
        }
    }
}
