using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class LockTests
{
    const float Extra = 0.1f, Endless = float.PositiveInfinity;

    /// Calls in one frame, each a list of delays for the same cell.
    public static TheoryData<float[][], float> Calls => new()
    {
        { [[0]], 0 },
        { [[0.3f, 0.5f, 0.2f]], 0.5f }, // in one call the longest counts
        { [[0.2f], [0.6f]], 0.2f }, // of several calls the first
        { [[0.2f], [Endless]], Endless }, // but who needs the place until further notice keeps it
        { [[Endless], [0.2f]], Endless },
    };

    [Theory]
    [MemberData(nameof(Calls))]
    public void A_place_stays_locked_as_long_as_was_asked_and_a_little_more(float[][] calls, float expected)
    {
        using var board = new TestBoard("r g");
        var place = board.Board.Places[new(1, 0)];
        foreach (var delays in calls)
            board.World.System<FieldBlockSystem>().ModifyTargetsPool([.. delays.Select(delay => (new Cell(1, 0), new FieldBlockInfo(delay)))]);
        var frames = 1;
        for (board.Step(); board.World.Has<FieldBlockComponent>(place) && frames < 600; frames++)
            board.Step();
        Assert.Equal(Math.Min((expected + Extra) / TestBoard.Frame, 600), frames, 1.01f);
    }

    [Fact]
    public void A_new_lock_prolongs_the_old_one_but_brings_no_second_extra_time()
    {
        using var board = new TestBoard("r");
        var locks = board.World.System<FieldBlockSystem>();
        locks.ModifyTargetsPool([(new(0, 0), new(0.2f))]);
        board.Run(0.1f);
        locks.ModifyTargetsPool([(new(0, 0), new(0.5f)), (new(9, 9), new(1))]);
        board.Run(0.6f);
        Assert.True(board.World.Has<FieldBlockComponent>(board.Board.Places[new(0, 0)]));
        board.Run(0.15f);
        Assert.False(board.World.Has<FieldBlockComponent>(board.Board.Places[new(0, 0)]));
    }

    [Fact]
    public void Nothing_falls_into_or_out_of_a_locked_place()
    {
        using var board = new TestBoard("r g / b X / y c", TestBoard.Refill);
        // Above the yellow one, and under the emitter of the green one.
        board.World.System<FieldBlockSystem>().ModifyTargetsPool([(new(0, 1), new(1)), (new(1, 2), new(1))]);
        board.World.Add(board[0, 0], board.Board.CollectDelays.WithShortDelay);
        board.World.Add(board[1, 2], board.Board.CollectDelays.WithShortDelay);
        board.Run(1);
        board.Expect("r . / b X / . c");
        board.RunToRest();
        Assert.Empty(board.World.Query<FieldPlaceEmptyComponent>().ToArray());
        Assert.Empty(board.World.Query<ItemBlockMoveComponent>().ToArray());
    }
}
