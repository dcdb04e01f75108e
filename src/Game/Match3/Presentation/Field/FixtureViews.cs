using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Teleport ends and vase collectors, and the frescos that shimmer through their cover.
public sealed class FixtureViews : Component, IFixtureViews
{
    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    protected override void Created() => board.Views.Fixtures = this;

    public void Add(Fixture fixture, Vector3 position, Cell gravity)
    {
        var down = new Vector2(gravity.X, gravity.Y);
        var picture = fixture switch
        {
            Fixture.VaseCollector => "board/VaseCollector",
            Fixture.InPort => "board/port_in",
            _ => "board/port_out",
        };
        // Things fall into the far edge of an entrance's cell, and out of the near edge of an exit's.
        var edge = fixture switch { Fixture.InPort => 0.42f, Fixture.OutPort => -0.42f, _ => 0.62f };
        var place = new Vector2(position.X, position.Y) + down * edge * board.Positions.CellSize;
        // Vases fall into the basket, behind its rim.
        var isBasket = fixture == Fixture.VaseCollector;
        Object.Add(new SceneObject(fixture.ToString(), new SpriteRenderer(pictures[picture]) { SortingOrder = isBasket ? BoardOrder.Walls : BoardOrder.Fixtures })
        {
            Position = new(place, 0),
            Rotation = TeleportRotation(gravity),
            Scale = new(isBasket ? 0.72f : 1),
        });
    }

    public void AddFrescoOption(Vector3 position, IItemView blocker) { }

    /// In degrees: the pictures are drawn for things that fall straight down.
    public static float TeleportRotation(Cell gravity) => gravity == Cell.Zero ? 0 : MathF.Atan2(gravity.X, -gravity.Y) * (180 / MathF.PI);
}
