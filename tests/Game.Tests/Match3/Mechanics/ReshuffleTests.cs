using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Mechanics;

public class ReshuffleTests
{
    static (List<string>, Action<TestBoard>) Listener()
    {
        var heard = new List<string>();
        return (heard, board =>
        {
            board.Board.Mission.OnStartReshuffle += () => heard.Add("mixed");
            board.Board.Mission.OnMissionComplete += (won, forced) => heard.Add($"{(won ? "won" : "lost")}{(forced ? " by force" : "")}");
        });
    }

    [Fact]
    public void A_board_that_stays_without_moves_is_mixed_as_often_as_allowed_and_then_lost_once()
    {
        var (heard, listen) = Listener();
        using var board = new TestBoard("r g b / y X v") { IsMixed = true };
        listen(board);
        board.Run(20);
        Assert.Equal(["mixed", "mixed", "mixed", "lost by force"], heard);
        Assert.Equal((false, AnalyticFailReason.Reshuffle), (board.Board.Mission.IsShuffling, board.World.Single<AnalyticMissionActionComponent>().FailReason));
        // Boxes keep their place, and nothing was lost on the way.
        Assert.Equal("X b g r v y", string.Join(' ', board.ToString().Split([' ', '\n']).Order(StringComparer.Ordinal)));
        Assert.Equal(VisualTags.Box, board.View(board[1, 0]).TargetTag);
    }

    [Fact]
    public void The_player_waits_while_the_board_is_mixed_and_goes_on_afterwards()
    {
        using var board = new TestBoard("r r g b / g y y r / b b r g", seed: 3) { IsMixed = true };
        var input = board.World.Query<InputAllowComponent>();
        while (!board.Board.Mission.IsShuffling)
            board.Step();
        board.Step(2);
        Assert.True(input.IsEmpty);
        board.Run(1.8f);
        board.Expect("r r g b / g y y r / b b r g");
        board.Run(0.9f);
        Assert.False(board.Board.Mission.IsShuffling);
        Assert.False(input.IsEmpty);
        Assert.DoesNotContain("r r g b", board.ToString());
    }

    [Fact]
    public void A_goal_that_is_reached_meanwhile_spares_the_board()
    {
        using var board = new TestBoard("r g / b y") { IsMixed = true };
        while (!board.Board.Mission.IsShuffling)
            board.Step();
        board.World.Get<GoalAmountComponent>(board.World.Query(Goals.Open).Single).Value = 0;
        board.Run(5);
        board.Expect("r g / b y");
        Assert.False(board.Board.Mission.IsShuffling);
    }
}
