using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Obstacles;

public class FrescoTests
{
    static TestBoard Play(string picture) => new(picture, level => level.LevelGoals.Add(new() { ItemType = VisualTags.Fresco, Count = 1 }));

    static int Left(TestBoard board) => board.World.Get<GoalAmountComponent>(board.World.Query<MissionGoalComponent, TagDataComponent>().Single).Value;

    [Theory]
    [InlineData("QE2r g r / Eb Er Eb", "QE . . / Eb Eg Eb", "each item hurts the earth it stood on, not the earth beside it")]
    [InlineData("QEr% g r / b r b", "QEr . . / b g b", "ice protects it")]
    [InlineData("QEr g r / b r b", ". . . / b g b", "the last earth is gone, and the picture flies")]
    [InlineData("Qb~ g r r / b r b b", "b . . . / b g b b", "under mist it waits for the mist")]
    public void Pictures_lie_under_earth(string before, string after, string what)
    {
        using var board = Play(before);
        board.Swipe(1, 1, Cell.Down);
        board.RunToRest();
        board.Run(2);
        Assert.True(BoardText.Normalize(after) == board.ToString(), $"{what}:\n{board}");
        Assert.Equal(after.Contains('Q') ? 1 : 0, Left(board));
    }

    [Fact]
    public void Explosions_reach_earth_on_empty_places()
    {
        using var board = Play("QE . E2 H E r");
        board.Tap(3, 0);
        board.RunToRest();
        board.Expect("Q . E . . .");
    }
}
