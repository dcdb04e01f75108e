using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Obstacles;

public class LayeredObstacleTests
{
    [Theory]
    [InlineData("X2 . X X / r g r _ / b r X3 _", "X . . X / . . . _ / b g X2 _", "one layer a match, however many of its items lie beside; not diagonally")]
    [InlineData("S2 . X / r g r / b r b", ". . . / S . . / b g b", "stones, which then fall")]
    [InlineData("C . . / r g r / b r C", "C . . / . . . / b g C", "matches do not touch cupids")]
    public void A_match_hurts_what_stands_beside_it(string before, string after, string what)
    {
        using var board = new TestBoard(before);
        board.Swipe(1, 1, Cell.Down);
        board.RunToRest();
        Assert.True(BoardText.Normalize(after) == board.ToString(), $"{what}:\n{board}");
        board.CheckPlaces();
    }

    [Fact]
    public void A_wall_protects()
    {
        using var board = new TestBoard("X . X / r g r / b r b", level => level.LevelWalls.Add(new() { PosIntY = 2, EndIntX = 1, EndIntY = 2 }));
        board.Swipe(1, 1, Cell.Down);
        board.RunToRest();
        board.Expect("X . . / . . . / b g b");
    }

    [Fact]
    public void An_explosion_beside_hurts_sand_only()
    {
        using var board = new TestBoard("X r b:");
        board.World.Add(board[1, 0], board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        board.Expect("X . b");
    }

    [Fact]
    public void A_hit_obstacle_is_spared_for_a_while()
    {
        using var board = new TestBoard("C9");
        var box = board[0, 0];
        var hits = new List<int>();
        for (var frame = 0; frame < 60; frame++)
        {
            // Somebody strikes in every frame.
            if (!board.World.Has<CollectHandlerComponent>(box))
                board.World.Add(box, new CollectHandlerComponent());
            var before = board.World.Get<LayerComponent>(box).Value;
            board.Step();
            if (board.World.Get<LayerComponent>(box).Value < before)
                hits.Add(frame);
        }
        Assert.All(hits.Zip(hits.Skip(1)), pair => Assert.InRange(pair.Second - pair.First, 12, 15));
        Assert.InRange(hits.Count, 4, 5);
    }

    [Fact]
    public void A_stone_that_is_hit_while_it_is_swapped_loses_one_layer()
    {
        using var board = new TestBoard("S3 r");
        board.Swipe(0, 0, Cell.Right);
        board.World.Add(board[0, 0], new CollectHandlerComponent());
        board.RunToRest();
        Assert.Contains("S2", board.ToString());
        board.CheckPlaces();
    }

    [Fact]
    public void Pearls_leave_once_they_lie_free()
    {
        using var board = new TestBoard("P P% P~");
        board.RunToRest();
        board.Expect(". P% P~");
        board.World.Add(board[1, 0], board.Board.CollectDelays.WithShortDelay);
        board.World.Add(board.World.Query<MistTopEffectComponent, PositionComponent>().Single, board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        board.Expect(". . .");
    }

    [Theory]
    [InlineData("# # . r / # # r g / r r g b", VisualTags.RedItem, "the tray is hit once, though two of its cells lie beside the match")]
    [InlineData("# # . v / # # v g / v v g b", VisualTags.None, "it holds no violet")]
    public void A_match_beside_a_tray_strikes_the_berry_of_its_colour(string picture, VisualTags berry, string what)
    {
        using var board = new TestBoard(picture, level => level.TrayItems.Add(new() { PosY = 1, TrayParts = [VisualTags.RedItem, VisualTags.BlueItem] }));
        var hits = new HashSet<SplitCollectComponent>();
        board.Swipe(2, 1, Cell.Down);
        for (var frame = 0; frame < 60; frame++)
        {
            foreach (var hit in board.World.Query<SplitCollectComponent>())
                hits.Add(board.World.Get<SplitCollectComponent>(hit) with { Delay = 0 });
            board.Step();
        }
        Assert.True((berry == VisualTags.None ? 0 : 1) == hits.Count, what);
        Assert.All(hits, hit => Assert.Equal((SplitDamageType.Colour, berry), (hit.DmgType, hit.Tag)));
        Assert.Equal(berry == VisualTags.None ? 0b101 : 0b100, board.World.Single<DoubleItemCoreComponent>().Colours);
    }
}
