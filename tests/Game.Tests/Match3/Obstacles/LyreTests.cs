using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Obstacles;

public class LyreTests
{
    static TestBoard WithGoal(string picture, int count) => new(picture, level => level.LevelGoals.Add(new() { ItemType = VisualTags.Lyre, Count = count }));

    static int Left(TestBoard board) => board.World.Get<GoalAmountComponent>(board.World.Query<MissionGoalComponent, LyreItemComponent>().Single).Value;

    [Theory]
    [InlineData("L r g r / b b r g", 1, "a match beside it")]
    [InlineData("b L r g r / b b b r g", 1, "the same, with room on both sides")]
    [InlineData("L H r L g", 2, "a rocket, each lyre once")]
    [InlineData("r A g b L", 1, "a plane finds it")]
    [InlineData("R R b L", 1, "two colour bombs")]
    public void A_lyre_counts_each_hit_and_stays(string picture, int hits, string what)
    {
        using var board = WithGoal(picture, 9);
        var lyres = board.World.Query<LyreItemComponent, FieldItemComponent>().ToArray();
        if (picture.Contains('H') || picture.Contains('A'))
            board.Tap(1, 0);
        else if (picture.Contains('R'))
            board.Swipe(0, 0, Cell.Right);
        else
            board.Swipe(picture.IndexOf('g') / 2, 0, Cell.Up);
        board.RunToRest();
        board.Run(1);
        Assert.True(9 - hits == Left(board), $"{what}: {Left(board)} left\n{board}");
        Assert.All(lyres, lyre => Assert.Equal((true, "Shake"), (board.World.Exists(lyre), board.View(lyre).Playing)));
        Assert.All(lyres, lyre => Assert.False(board.World.Has<CollectHandlerComponent>(lyre)));
    }

    [Fact]
    public void When_its_goal_is_reached_a_lyre_falls_silent()
    {
        // The mist lets go of what it doesn't cover; the lyre must stay out of reach all the same.
        using var board = WithGoal("H L H r~ g L", 1);
        board.Tap(0, 0);
        board.RunToRest();
        Assert.Equal(0, Left(board));
        var lyre = board[1, 0];
        Assert.Equal("ToOff", board.View(lyre).Playing);
        board.Run(1);
        Assert.True(board.World.Has<RainbowReactionBlockComponent>(lyre));
        board.World.Add(board[2, 0], board.Board.CollectDelays.WithShortDelay);
        board.RunToRest();
        Assert.Equal("ToOff", board.View(lyre).Playing);
    }
}
