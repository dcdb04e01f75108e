using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Obstacles;

public class WallTests
{
    /// "3,1|" stands at the left edge of the cell, "3,1_2" at the lower one, with two layers.
    static void Add(LevelXml level, string walls)
    {
        foreach (var wall in walls.Split(' '))
        {
            var (x, y, isVertical) = (wall[0] - '0', wall[2] - '0', wall[3] == '|');
            level.LevelWalls.Add(new() { IsVertical = isVertical, PosIntX = x, PosIntY = y, EndIntX = isVertical ? x : x + 1, EndIntY = isVertical ? y + 1 : y, Layer = wall.Length > 4 ? wall[4] - '1' : 0 });
        }
    }

    static string Left(TestBoard board) => string.Join(' ', board.World.Query<WallComponent, LayerComponent>().ToArray().Select(wall =>
    {
        var (at, layers) = (board.World.Get<WallComponent>(wall), board.World.Get<LayerComponent>(wall).Value);
        return $"{at.StartPosition.X},{at.StartPosition.Y}{(at.IsVertical ? '|' : '_')}{(layers > 1 ? layers : "")}";
    }));

    [Theory]
    [InlineData("1,0_ 2,1|2 4,0| 0,1_ 0,0|", "2,1|2 4,0|", "a match hurts the walls at its edges, each once")]
    [InlineData("1,0|9 2,0|9", "1,0|8 2,0|8", "also those between its items")]
    public void Matches(string walls, string left, string what)
    {
        // Green goes down, and the reds line up below it.
        using var board = new TestBoard("b r y b y / r g r b y", level => Add(level, walls));
        board.Swipe(1, 1, Cell.Down);
        board.RunToRest();
        Assert.True(left == Left(board), $"{what}: {Left(board)}");
    }

    [Theory]
    // Its area reaches from column 1 to 5: both cells that the wall parts must lie in it.
    [InlineData("r g r O r g r", "1,0| 2,0| 5,0| 6,0|", "1,0| 6,0|")]
    // A rocket flies through all walls of its line.
    [InlineData("r g r H r g r", "1,0| 3,0|2 4,0| 6,0| 2,0_", "3,0| 2,0_")]
    // Mist protects what stands around it.
    [InlineData("r g r~2 H r g r", "1,0| 2,0| 3,0| 6,0|", "2,0| 3,0|")]
    public void Bombs(string picture, string walls, string left)
    {
        using var board = new TestBoard(picture, level => Add(level, walls));
        board.Tap(3, 0);
        board.RunToRest();
        Assert.Equal(left, Left(board));
    }

    [Fact]
    public void Two_colour_bombs_hurt_all_walls()
    {
        using var board = new TestBoard("r g b R R g r / y y g r b b g / . . . . . . .", level => Add(level, "1,0| 3,1_ 0,0| 6,2|"));
        board.Swipe(3, 2, Cell.Right);
        board.RunToRest();
        Assert.Equal("", Left(board));
    }

    [Theory]
    [InlineData("0,0_", "0,0", WallBindingType.NoBinding)]
    [InlineData("0,0_ 1,0_", "1,0", WallBindingType.SingleBinding)]
    [InlineData("0,0| 0,1|", "0,1", WallBindingType.SingleBinding)]
    [InlineData("0,0_ 1,0|", "1,0", WallBindingType.CrossBinding)]
    [InlineData("3,0| 2,1_", "3,1", WallBindingType.CrossBinding)]
    [InlineData("0,0_ 1,0_ 1,0|", "1,0", WallBindingType.CrossBinding)]
    [InlineData("0,0_ 2,0_", "1,0", WallBindingType.NoBinding)]
    public void Walls_are_joined_where_they_meet(string walls, string point, WallBindingType binding)
    {
        var level = new LevelXml();
        Add(level, walls);
        Assert.Equal(binding, WallsViewController.BindingAt(new(point[0] - '0', point[2] - '0'),
            level.LevelWalls.Select(wall => new WallComponent(wall.IsVertical, new(wall.PosIntX, wall.PosIntY), new(wall.EndIntX, wall.EndIntY)))));
    }

    [Fact]
    public void What_a_wall_held_up_falls_once_it_is_gone()
    {
        using var board = new TestBoard("r X / . X", level => Add(level, "0,1_2"));
        board.RunToRest();
        var wall = board.World.Query<WallComponent, LayerComponent>().Single;
        foreach (var after in new[] { "r X / . X", ". X / r X" })
        {
            board.World.Add(wall, board.Board.CollectDelays.WithShortDelay);
            board.RunToRest();
            board.Expect(after);
        }
    }
}
