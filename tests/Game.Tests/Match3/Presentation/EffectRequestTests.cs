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
        public void RunAnimation(in AnimationData data) => Shown.Add(data.Id);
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
}
