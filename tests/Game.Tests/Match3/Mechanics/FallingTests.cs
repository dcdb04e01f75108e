using System.Numerics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class FallingTests
{
    [Theory]
    [InlineData("r . / g b / . .", ". . / r . / g b")] // straight down
    [InlineData("r / g / . / .", ". / . / r / g")] // one after the other
    [InlineData("_ r / _ g / . X", "_ . / _ r / g X")] // aside, where there is no way down
    [InlineData("r g b / X X . / . . .", "r . . / X X . / . g b")] // round a box
    [InlineData("r g b / X X X / . . .", "r g b / X X X / . . .")] // not through boxes
    [InlineData("r g / b& y / . .", ". . / b& r / g y")] // chains hold, and hold up what lies on them
    [InlineData("S V r% / . . .", ". . . / S V r%")] // stones, vases and ice fall like everything else
    public void Items_fall_until_there_is_no_free_place_below(string before, string after)
    {
        using var board = new TestBoard(before);
        board.RunToRest();
        board.Expect(after);
        board.CheckPlaces();
    }

    [Theory]
    [InlineData(1, 0, "r . . / g . .", ". . r / . . g")]
    [InlineData(-1, 0, ". . r / . . g", "r . . / g . .")]
    [InlineData(0, 1, ". . / r g", "r g / . .")]
    public void Everything_falls_the_way_its_place_says(int x, int y, string before, string after)
    {
        using var board = new TestBoard(before, level => level.LevelTiles.ForEach(tile => (tile.GravX, tile.GravY) = (x, y)));
        board.RunToRest();
        board.Expect(after);
    }

    [Fact]
    public void Where_two_gravities_meet_the_board_comes_to_rest()
    {
        using var board = new TestBoard("r . . .", level => level.LevelTiles.ForEach(tile => (tile.GravX, tile.GravY) = (tile.Pos2IntX < 2 ? 1 : -1, 0)));
        board.RunToRest();
        board.Expect(". . r .");
    }

    [Fact]
    public void Where_gravity_turns_nothing_hops_to_and_fro()
    {
        using var board = new TestBoard("S . / S .", level => level.LevelTiles.ForEach(tile => (tile.GravX, tile.GravY) = tile.Pos2IntX == 0 ? (0, -1) : (-1, 0)));
        board.RunToRest(10);
    }

    [Theory]
    [InlineData(false, 0, 1, "r . / . g")] // under the red one
    [InlineData(true, 1, 0, ". . / r g")] // between the columns: it can still fall straight
    public void Walls_stop_what_falls_across_them(bool vertical, int x, int y, string after)
    {
        using var board = new TestBoard("r g / . .", level => level.LevelWalls.Add(new()
        {
            IsVertical = vertical, PosIntX = x, PosIntY = y, EndIntX = vertical ? x : x + 1, EndIntY = vertical ? y + 1 : y,
        }));
        board.RunToRest();
        board.Expect(after);
    }

    [Fact]
    public void A_wall_that_is_gone_stops_nothing()
    {
        using var board = new TestBoard("r / .", level => level.LevelWalls.Add(new() { PosIntY = 1, EndIntX = 1, EndIntY = 1 }));
        board.RunToRest();
        board.World.Destroy(board.World.Query<WallComponent>());
        board.RunToRest();
        board.Expect(". / r");
    }

    [Fact]
    public void A_falling_item_gains_speed_at_an_even_rate_over_all_cells_on_its_way()
    {
        using var board = new TestBoard(string.Join(" / ", Enumerable.Repeat(".", 7).Prepend("r")));
        var item = board[0, 7].IsNull ? board[0, 6] : board[0, 7];
        var (way, settings) = (new List<float>(), board.Board.Settings);
        for (var last = Height(); board.World.Has<ItemMovingComponent>(item) || way.Count == 0; last = Height())
        {
            board.Step();
            way.Add(last - Height());
        }
        Assert.Equal(0.5f, Height());
        // The last step ends on the cell's centre, and is shorter.
        var gained = settings.GetParam(M3Setting.DropDownAcceleration) * TestBoard.Frame * TestBoard.Frame;
        var most = settings.GetParam(M3Setting.DropDownMaxSpeed) * TestBoard.Frame;
        for (var i = 1; i < way.Count - 1; i++)
            Assert.Equal(Math.Min(way[i - 1] + gained, most), way[i], 1e-3f);

        float Height() => board.World.Get<WorldPositionComponent>(item).Value.Y;
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Pieces_on_their_way_never_run_into_each_other(int seed)
    {
        using var board = new TestBoard("""
            r g b y c v
            g b _ c v r
            b y c _ r g
            y c v r X b
            c v r g b y
            """, TestBoard.Refill, seed);
        var chance = new Random(seed);
        var items = board.World.Query(Match.All<FieldItemComponent, ItemMovableComponent, PositionComponent>().None<CollectHandlerComponent>());
        for (var frame = 0; frame < 900; frame++)
        {
            if (frame % 60 == 0)
            {
                var column = chance.Next(6);
                foreach (var item in items)
                    if (board.World.Get<PositionComponent>(item).Position is var cell && Math.Abs(cell.X - column) < 2 && cell.Y < 3)
                        board.World.Add(item, board.Board.CollectDelays.WithShortDelay);
            }
            // Now and then the machine stutters.
            board.Board.Update(chance.Next(20) == 0 ? 0.05f : TestBoard.Frame);
            var places = items.ToArray().Select(item => (Vector2)board.World.Get<WorldPositionComponent>(item).InPlane).ToArray();
            // Diagonal ways lead past the corners of two others.
            for (var a = 0; a < places.Length; a++)
                for (var b = a + 1; b < places.Length; b++)
                    Assert.True(Vector2.Distance(places[a], places[b]) > 0.6f, $"frame {frame}: {places[a]} and {places[b]}");
        }
        board.RunToRest();
        board.CheckPlaces();
    }
}
