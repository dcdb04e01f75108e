using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Something that flies to a cell in a bow, or between a cell and a counter. It grows on its way up and lands softly.
public sealed class BolideView : Component, ILateUpdated
{
    /// How high the bow is, as a share of its length and at most, and how long its sparks live on.
    const float Bow = 0.35f, Highest = 1.2f, Afterglow = 0.5f;

    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly Board board = null!;
    [Inject(Optional = true)] readonly ICounterPlaces? counters = null;

    BolideVisualFactory factory = null!;
    BolideFlight? flight;
    SceneObject picture = null!;
    ParticleSystem trail = null!;

    internal static ParticleSystem Trail(Sprite spark) => new(spark)
    {
        SortingOrder = BoardOrder.Flights - 1, Loops = true, PlaysWhenTurnedOn = false, RateOverDistance = 7, Speed = (0, 0.5f),
        Shape = new(new Vector2(0.25f)), Lifetime = (0.25f, 0.45f), Size = (0.15f, 0.35f), Glow = 1, Spin = (-180, 180),
        SizeOverLife = new((0, 1), (1, 0)), Tints = (Color.Parse("#fff3b0"), Color.White),
    };

    internal void Init(BolideVisualFactory owner, BolideFlight what)
    {
        (factory, flight) = (owner, what);
        picture = Object.Child("Picture")!;
        trail = Object.Child("Trail")!.Need<ParticleSystem>();
        picture.Active = true;
        picture.Need<SpriteRenderer>().Sprite = pictures[PictureOf(what)];
        LateUpdate();
        trail.Play();
    }

    string PictureOf(BolideFlight flight) => flight.Kind switch
    {
        BolideKind.Energy => "effects/star_gold",
        _ => board.Kinds.Of(flight.Carried).Look!.Sample,
    };

    public void LateUpdate()
    {
        if (flight is null)
            return;
        if (flight.IsOver)
        {
            flight = null;
            picture.Active = false;
            trail.StopEmitting();
            factory.Free(this, Afterglow);
            return;
        }
        var start = flight.Kind switch
        {
            BolideKind.Reward => counters?.Bonus ?? flight.End + new Vector2(0, 2),
            BolideKind.Move => counters?.Moves ?? flight.End + new Vector2(0, 2),
            _ => flight.Start,
        };
        var end = flight.Kind == BolideKind.Energy ? counters?.Bonus ?? flight.Start + new Vector2(0, 2) : flight.End;
        var way = flight.SeenProgress;
        var smooth = way * way * (3 - 2 * way);
        var height = MathF.Sin(way * MathF.PI);
        Object.Position = new(Vector2.Lerp(start, end, smooth) + new Vector2(0, height * Math.Min(Highest, Bow * Vector2.Distance(start, end))), 0);
        picture.Scale = new(0.85f + 0.45f * height);
        picture.Rotation = -20 * MathF.Sin(way * MathF.Tau);
    }
}

/// Where the counters hang, in the world.
public interface ICounterPlaces
{
    /// Energy flies there, and rewards come from there.
    Vector2 Bonus { get; }
    /// Moves that are left leave it as bombs.
    Vector2 Moves { get; }
}
