using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Tests.Match3.Presentation;

/// What a board asks to be shown.
public class EffectRequestTests
{
    sealed class Recorder : IEffectViews
    {
        public List<AnimationId> Shown { get; } = [];
        public List<System.Numerics.Vector3> Places { get; } = [];

        public void RunAnimation(in AnimationData data)
        {
            Shown.Add(data.Id);
            Places.Add(data.StartPosition);
        }
    }

    static Recorder Watch(TestBoard board)
    {
        var recorder = new Recorder();
        board.Board.Views.Effects = recorder;
        return recorder;
    }

    public static TheoryData<string, ComponentType, int> Explosions => new()
    {
        { "O r", Of<Bomb5ItemComponent>(), 0 }, { "H r", Of<RocketExplodedComponent>(), 0 }, { "I r", Of<RocketExplodedComponent>(), 1 },
        { "A r", Of<PlaneExplodedComponent>(), 0 },
        { "O O", Of<ComboBombComponent>(), 0 }, { "I O", Of<BombRocketExplosionComponent>(), 0 }, { "A A", Of<PlaneComboExplodedComponent>(), 0 },
        { "A O", Of<PlaneExplodedComponent>(), 0 }, { "A H", Of<PlaneExplodedComponent>(), 0 }, { "R R", Of<RainbowComboBombComponent>(), 0 },
    };

    [Theory, MemberData(nameof(Explosions))]
    public void Every_explosion_is_shown_once(string pair, ComponentType kind, int layer)
    {
        using var board = new TestBoard($"r g b y / {pair} g b / g b y r / b y r g");
        var recorder = Watch(board);
        if (pair.EndsWith('r'))
            board.Tap(0, 2);
        else
            board.Swipe(0, 2, Cell.Right);
        board.RunToRest();
        Assert.Equal([new AnimationId(kind, layer)], recorder.Shown.Where(id => id.AnimationType != Of<PointBombComponent>()).Take(1));
        Assert.Equal(1, recorder.Shown.Count(id => id.AnimationType == kind));
        Assert.True(board.World.Query<ItemAnimated>().IsEmpty);
    }

    [Theory]
    [InlineData("X4", new[] { 1, 1, 0, 0 })]
    [InlineData("r&2", new[] { 1 })]
    public void Every_hit_on_an_obstacle_is_shown_as_its_layers_look(string obstacle, int[] layers)
    {
        using var board = new TestBoard($"{obstacle} r / g b");
        var recorder = Watch(board);
        for (var hit = 0; hit < layers.Length; hit++)
        {
            board.World.Add(board.World.Query<LayerComponent>().Single, board.Board.CollectDelays.WithShortDelay);
            board.RunToRest();
        }
        Assert.Equal(layers, recorder.Shown.Select(id => id.Layer));
    }

    /// A colour bomb without a colour to take lets the other one go off where both are seen.
    [Theory]
    [InlineData("R O", 0, 1)]
    [InlineData("O R", 0, 1)]
    [InlineData("R O", 1, -1)]
    [InlineData("O R", 1, -1)]
    public void An_explosion_is_shown_in_the_middle_of_what_it_hits(string pair, int from, int way)
    {
        using var board = new TestBoard($"X X X X X X / X X {pair} X X / X X X X X X");
        var recorder = Watch(board);
        board.Swipe(2 + from, 1, new(way, 0));
        while (board.World.Query<CollectDelayComponent>().IsEmpty)
            board.Step();
        var hit = board.World.Query<CollectDelayComponent, PositionComponent>().ToArray().Select(place => board.World.Get<PositionComponent>(place).Position).ToArray();
        board.RunToRest();
        Assert.Equal(hit.Average(cell => cell.X + 0.5), recorder.Places[0].X, 0.01);
    }

    [Fact]
    public void A_waiting_bomb_on_which_a_plane_has_landed_still_shows_how_it_goes_off()
    {
        using var board = new TestBoard("r g O");
        var recorder = Watch(board);
        board.World.Add(board[2, 0], new CollectHandlerComponent(0.5f));
        board.World.Add(board.Board.Factory.ConvertPointBomb(VisualTags.PointBomb, new(2, 0), FieldHierarchy.SimpleItem, 1), board.Board.CollectDelays.WithMinimalDelay);
        board.RunToRest();
        Assert.Equal([Of<PointBombComponent>(), Of<Bomb5ItemComponent>()], recorder.Shown.Select(id => id.AnimationType));
    }
}
