/*
 * Fires rockets by a tap and checks which cells their bolides clear, when, and that the bolides
 * themselves end. Times steps to the frame in which the bolides appear and turns the delay of each
 * waiting cell into a distance; the other checks run the board to rest and compare pictures.
 */
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

public class RocketTests
{
    /// When the bolides, just leaving, will clear each cell. They take a tenth of a second from one to the next.
    static Dictionary<Cell, int> Times(TestBoard board)
    {
        while (board.World.Query<RocketBolideVisualComponent>().IsEmpty)
            board.Step();
        // Seconds times speed give cells. The frame that has already run off the timer is added
        // back before rounding.
        return board.World.Query<CollectedByRocket, CollectDelayComponent, PositionComponent>().ToArray().ToDictionary(
            place => board.World.Get<PositionComponent>(place).Position,
            place => (int)MathF.Round((board.World.Get<CollectDelayComponent>(place).Timer + TestBoard.Frame) * board.Board.Settings.GetParam(M3Setting.RocketBolideMoveSpeed, 0)));
    }

    [Fact]
    public void A_rocket_takes_its_row_cell_by_cell_both_ways()
    {
        using var board = new TestBoard("""
            b c b c v _ b c
            r g H g r _ g r
            """);
        board.Tap(2, 0);
        // The gap at 5,0 has no entry but still costs its time, so 6,0 comes at 4 and 7,0 at 5.
        Assert.Equal(new Dictionary<Cell, int> { [new(3, 0)] = 1, [new(4, 0)] = 2, [new(6, 0)] = 4, [new(7, 0)] = 5, [new(1, 0)] = 1, [new(0, 0)] = 2 }, Times(board));
        board.RunToRest();
        board.Expect("""
            . . . . . _ . .
            b c b c v _ b c
            """);
        board.CheckPlaces();
        board.Run(5);
        Assert.True(board.World.Query<RocketBolideVisualComponent>().IsEmpty);
    }

    /// <summary>
    /// The tapped rocket clears its own line and hits the one at the far end, which then clears the
    /// line crossing it there.
    /// </summary>
    [Theory]
    [InlineData("g b g / b r b / H r H", ". . . / g . . / b r b", "though it lies along the row")]
    [InlineData("I b g / b r b / I r g", ". . . / . . b / r r g", "though it stands upright")]
    public void A_rocket_hit_by_a_rocket_fires_across(string before, string after, string what)
    {
        using var board = new TestBoard(before);
        board.Tap(0, 0);
        board.RunToRest();
        Assert.True(BoardText.Normalize(after) == board.ToString(), $"{what}:\n{board}");
        board.CheckPlaces();
    }

    [Fact]
    public void A_bolide_ends_however_long_a_frame_is()
    {
        using var board = new TestBoard("r H r");
        board.Tap(1, 0);
        // Update is called directly to pass a third of a second at once, far more than a Step.
        for (var i = 0; i < 200; i++)
            board.Board.Update(0.33f);
        Assert.True(board.World.Query<RocketBolideVisualComponent>().IsEmpty);
        board.RunToRest();
        board.Expect(". . .");
    }
}
