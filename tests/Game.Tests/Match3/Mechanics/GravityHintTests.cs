using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class GravityHintTests
{
    // Down the left column, then to the right along the bottom row.
    static void TurnRight(LevelXml level)
    {
        TestBoard.Refill(level);
        level.LevelEmitters.RemoveAll(emitter => emitter.PosX != 0);
        foreach (var tile in level.LevelTiles.Where(tile => tile.Pos2IntY == 0))
            (tile.GravX, tile.GravY) = (1, 0);
    }

    [Fact]
    public void A_glow_runs_down_to_the_turn_and_on_to_the_end_and_is_taken_home_when_the_board_moves()
    {
        using var board = new TestBoard("""
            r g b
            g b r
            b r g
            r g b
            """, TurnRight);
        board.RunToRest();
        var glow = board.World.Get<GravityBolide>(board.World.Query<GravityHintComponent>().Single);
        var way = new List<Cell>();
        for (var frames = 0; frames < 400; frames++)
        {
            board.Step();
            var cell = board.Board.Positions.GetTile(glow.Position);
            if (way.Count == 0 || way[^1] != cell)
                way.Add(cell);
        }
        Assert.Equal([new(0, 3), new(0, 2), new(0, 1), new(0, 0), new(1, 0), new(2, 0), new(0, 3)], way[..7]);

        while (board.Board.Positions.GetTile(glow.Position) == new Cell(0, 3))
            board.Step();
        board.Swipe(2, 3, Cell.Down);
        board.Step(3);
        Assert.Equal(new(0, 3), board.Board.Positions.GetTile(glow.Position));
        Assert.False(glow.IsMoving);
    }

    [Fact]
    public void Where_all_falls_down_nothing_glows()
    {
        using var board = new TestBoard("r g b / g b r", TestBoard.Refill);
        board.Run(3);
        Assert.True(board.World.Query<GravityHintComponent>().IsEmpty);
    }
}
