using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Drawing.Particles;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Teleport ends and vase collectors, and the frescos that glint through the earth above them.
public sealed class FixtureViews : Component, IFixtureViews
{
    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    protected override void Created() => board.Views.Fixtures = this;

    public void Add(Fixture fixture, Vector3 position, Cell gravity)
    {
        // Things fall into the far edge of an entrance's cell, and out of the near edge of an exit's.
        // Vases fall into a basket beyond the edge, behind its rim.
        var (picture, edge, order, size) = fixture switch
        {
            Fixture.InPort => ("board/port_in", 0.42f, BoardOrder.Fixtures, 1),
            Fixture.OutPort => ("board/port_out", -0.42f, BoardOrder.Fixtures, 1),
            _ => ("board/VaseCollector", 0.62f, BoardOrder.Walls, 0.72f),
        };
        var down = new Vector2(gravity.X, gravity.Y);
        var view = new SceneObject(fixture.ToString(), new SpriteRenderer(pictures[picture]) { SortingOrder = order })
        {
            Position = new(new Vector2(position.X, position.Y) + down * edge * board.Positions.CellSize, 0),
            Rotation = TeleportRotation(gravity),
            Scale = new(size),
        };
        if (fixture != Fixture.VaseCollector)
            view.Add(new SceneObject("Sparks", Sparks(fixture == Fixture.InPort)));
        Object.Add(view);
    }

    public void AddFrescoOption(Vector3 position, IItemView blocker)
    {
        if (blocker is M3ViewController view)
            Object.Add(new SceneObject("FrescoOption", Glint(position.X + position.Y), new GoesWith(view)) { Position = position with { Z = 0 } });
    }

    /// In degrees: the pictures are drawn for things that fall straight down.
    public static float TeleportRotation(Cell gravity) => gravity == Cell.Zero ? 0 : MathF.Atan2(gravity.X, -gravity.Y) * (180 / MathF.PI);

    /// Every few seconds they sink into the entrances, and a moment later they come out of the exits, whichever way these are turned.
    ParticleSystem Sparks(bool isEntrance) => new(pictures["effects/sparkle"])
    {
        SortingOrder = BoardOrder.Fixtures + 1, Loops = true, Clock = Ambience.Now, MovesParticles = true, Glow = 1,
        Duration = 3.5f, Bursts = isEntrance ? [(0.1f, 2), (0.2f, 2), (0.35f, 1)] : [(0.6f, 2), (0.7f, 2), (0.85f, 1)],
        Shape = new(new Vector2(0.7f, isEntrance ? 0.5f : 0.1f), IsRound: false, Direction: -90, Spread: 12),
        Speed = (0.25f, 0.5f), Lifetime = (0.5f, 0.9f), Size = (0.14f, 0.28f),
        SizeOverLife = new((0, 0), (0.3f, 1), (1, 0)), Tints = isEntrance ? (Color.Parse("#9fdcff"), Color.White) : (Color.Parse("#ffd79a"), Color.White),
    };

    /// A gleam runs over all of them from the lower left to the upper right, and comes again after a while.
    /// <param name="place">along its way, in units</param>
    ParticleSystem Glint(float place)
    {
        const float Round = 4, SecondsAUnit = 0.07f;
        return new(pictures["effects/sparkle"])
        {
            SortingOrder = BoardOrder.Earth + 5, Loops = true, Clock = Ambience.Now, Duration = Round,
            Bursts = [((place * SecondsAUnit % Round + Round) % Round, 1)], Shape = new(new Vector2(0.6f)),
            Speed = 0, Lifetime = 0.8f, Size = (0.25f, 0.4f), Spin = 60,
            SizeOverLife = new((0, 0), (0.4f, 1), (1, 0)), Tints = (Color.Parse("#ffe9a8"), Color.White),
        };
    }

    /// Ends when the view has gone back to its pool.
    sealed class GoesWith(M3ViewController view) : Component, ILateUpdated
    {
        readonly Entity item = view.LinkedEntity;

        public void LateUpdate()
        {
            if (view.LinkedEntity != item)
                Object.Destroy();
        }
    }
}
