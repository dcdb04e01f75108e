using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class TeleportTests
{
    // From the foot of the left column to the head of the right one.
    static void FromLeftToRight(LevelXml level) => level.LevelTeleports.Add(new() { Id = 1, InX = 0, InY = 0, OutX = 2, OutY = 2 });

    [Theory]
    [InlineData("r _ . / g _ . / b _ .", ". _ r / . _ g / . _ b")]
    [InlineData("r _ . / g _ y / b _ c", ". _ b / r _ y / g _ c")] // as many as there is room for
    [InlineData("r _ . / X _ . / b _ .", "r _ . / X _ . / . _ b")]
    [InlineData("r _ . / g& _ . / b& _ .", "r _ . / g& _ . / b& _ .")] // not what is held
    public void What_falls_onto_the_entrance_comes_out_at_the_exit(string before, string after)
    {
        using var board = new TestBoard(before, FromLeftToRight);
        board.RunToRest();
        board.Expect(after);
        board.CheckPlaces();
    }

    [Fact]
    public void An_item_is_at_the_exit_and_ready_in_the_frame_in_which_that_is_free()
    {
        using var board = new TestBoard("r _ y", level => level.LevelTeleports.Add(new() { Id = 1, OutX = 2 }));
        var red = board[0, 0];
        board.World.Add(board[2, 0], board.Board.CollectDelays.WithShortDelay);
        while (!board.Board.Places.IsPlaceEmpty(new Cell(0, 0)))
            board.Step();
        Assert.Equal(new(new Cell(2, 0)), board.World.Get<PositionComponent>(red));
        Assert.Equal(new(2.5f, 0.5f), board.World.Get<WorldPositionComponent>(red).InPlane);
        Assert.True(board.World.Has<ItemReadyForMatchingComponent>(red));
        Assert.False(board.World.Has<ItemMovingComponent>(red));
        board.CheckPlaces();
    }

    [Theory]
    [InlineData(2, 3, "above the exit")]
    [InlineData(0, 0, "below the entrance")]
    public void A_wall_closes_a_teleport(int x, int y, string where)
    {
        using var board = new TestBoard("r _ . / g _ . / b _ .", level =>
        {
            FromLeftToRight(level);
            level.LevelWalls.Add(new() { PosIntX = x, PosIntY = y, EndIntX = x + 1, EndIntY = y });
        });
        board.RunToRest();
        Assert.True(board.ToString() == BoardText.Normalize("r _ . / g _ . / b _ ."), where);
    }

    [Fact]
    public void Nothing_comes_out_onto_a_locked_place()
    {
        using var board = new TestBoard("r _ y", level => level.LevelTeleports.Add(new() { Id = 1, OutX = 2 }));
        board.World.System<FieldBlockSystem>().ModifyTargetsPool([(new(2, 0), new(1))]);
        board.World.Add(board[2, 0], board.Board.CollectDelays.WithShortDelay);
        board.Run(1);
        board.Expect("r _ .");
        board.RunToRest();
        board.Expect(". _ r");
    }

    [Fact]
    public void A_piece_slides_past_an_exit_into_which_the_one_above_it_cannot_fall()
    {
        using var board = new TestBoard("r . _ / g . _ / X . .", level => level.LevelTeleports.Add(new() { Id = 1, InX = 2, OutX = 1, OutY = 1 }));
        board.RunToRest();
        board.Expect(". . _ / r . _ / X g .");
    }

    /// The entrance lies beside the column that its exit feeds, and a cupid keeps it from being fed itself.
    [Fact]
    public void Nothing_slides_into_a_teleport_that_would_bring_it_back()
    {
        using var board = new TestBoard("b . / r . / g C / y .", level => level.LevelTeleports.Add(new() { Id = 1, InX = 1, OutX = 0, OutY = 3 }));
        board.RunToRest();
        board.Expect("b . / r . / g C / y .");
    }
}
