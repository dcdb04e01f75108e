/*
 * Checks a mission from the first move to its result: counting moves and goals, winning, losing,
 * going on with bought moves, and the figures reported at the end. The boards show OneMatch, where
 * one swipe collects three reds, so the goal decides the outcome: 3 reds win, 4 leave one missing.
 * Listen turns the mission's events into lines of text and has to be called before the swipe,
 * because it hears nothing of what came earlier. The tests then compare the lines and their order.
 * A loss is declared only after the board has been idle for a while, and two tests step into that
 * gap.
 */
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Rules;

public class MissionTests
{
    /// Three reds line up when the lower left item goes up.
    const string OneMatch = "g r r / r b y";

    static TestBoard Play(string picture, int moves, params LevelGoalScheme[] goals) => new(picture, level =>
    {
        level.LevelMoves = moves;
        // The goals keep the order in which they are passed, and "goal 0" in the heard lines is
        // the first of them.
        level.LevelGoals.AddRange(goals);
    });

    static LevelGoalScheme Goal(VisualTags kind, int count) => new() { ItemType = kind, Count = count };

    /// What the mission says from now on, in its own order.
    static List<string> Listen(TestBoard board)
    {
        var heard = new List<string>();
        var mission = board.Board.Mission;
        mission.OnMoveChanged += moves => heard.Add($"{moves} moves");
        mission.OnGoalChanged += (index, left) => heard.Add($"goal {index}: {left}");
        mission.OnMissionGoalsDone += () => heard.Add("goals done");
        mission.OnMissionComplete += (won, forced) => heard.Add((won ? "won" : "lost") + (forced ? " by force" : ""));
        return heard;
    }

    [Fact]
    public void What_is_collected_flies_to_its_goal_and_the_last_one_wins_even_with_the_last_move()
    {
        using var board = Play(OneMatch, 1, Goal(VisualTags.RedItem, 3));
        var heard = Listen(board);
        board.Swipe(0, 0, Cell.Up);
        board.Run(10);
        // The move is counted first, then the reds one at a time. No "lost" is heard although no
        // move is left.
        Assert.Equal(["0 moves", "goal 0: 2", "goal 0: 1", "goal 0: 0", "goals done", "won"], heard);
        Assert.Equal((0, 0), (board.Board.Mission.RemainMovesCount, board.Board.Mission.RemainBoosterCount));
    }

    [Fact]
    public void Without_moves_the_level_is_lost_and_bought_moves_open_it_again()
    {
        using var board = Play(OneMatch, 1, Goal(VisualTags.RedItem, 4));
        var heard = Listen(board);
        board.Swipe(0, 0, Cell.Up);
        board.Run(10);
        Assert.Equal(["0 moves", "goal 0: 3", "goal 0: 2", "goal 0: 1", "lost"], heard);

        heard.Clear();
        board.Board.Mission.AddMoves(3);
        board.Board.Mission.AddMoves(2);
        board.Run(3);
        // OnMoveChanged tells the new total, not what was added: 3, then 3 + 2 = 5.
        Assert.Equal(["3 moves", "5 moves"], heard);
        Assert.Equal(5, board.MovesLeft);
        // Bought moves do not touch the number of moves spent.
        Assert.Equal(1, board.World.Single<CoreAnalyticsComponent>().StepsSpend);
    }

    [Fact]
    public void A_level_is_not_lost_while_the_last_thing_it_needs_is_on_its_way()
    {
        using var board = Play(OneMatch, 1, Goal(VisualTags.RedItem, 4));
        var heard = Listen(board);
        board.Swipe(0, 0, Cell.Up);
        // There may be no IdleComponent yet, so the query is checked before Single is asked for
        // it. After one second of rest the level is not yet lost.
        while (board.World.Query<IdleComponent>().IsEmpty || board.World.Single<IdleComponent>().IdleTime < 1)
            board.Step();
        // This sends one more red to goal 0, where exactly one is missing after the match.
        board.Board.Flights.AddGoalBolide(new(0, ItemSheets.Kinds.Of(VisualTags.RedItem).Type!, null, default));
        board.Run(5);
        Assert.Equal(["goal 0: 0", "goals done", "won"], heard[^3..]);
        Assert.DoesNotContain("lost", heard);
    }

    [Fact]
    public void A_pause_in_the_last_second_does_not_lose_the_level_twice()
    {
        using var board = Play(OneMatch, 1, Goal(VisualTags.RedItem, 4));
        var heard = Listen(board);
        board.Swipe(0, 0, Cell.Up);
        var idle = board.World.Query<IdleComponent>();
        // At 0.8 s of rest the loss is near but not yet declared, so the pause falls just before
        // it.
        while (idle.IsEmpty || board.World.Single<IdleComponent>().IdleTime < 0.8f)
            board.Step();

        board.Board.LifeTime.Pause();
        board.Run(5);
        Assert.DoesNotContain("lost", heard);
        // The finished state is reset while time stands still. Once time runs again, the loss that
        // was due must be told exactly once.
        board.Board.Mission.ResetFinished();
        board.Board.LifeTime.Play();
        board.Run(5);
        Assert.Single(heard, "lost");
    }

    [Theory]
    [InlineData(VisualTags.RedItem, true)]
    [InlineData(VisualTags.Ice, false)]
    [InlineData(VisualTags.Mist, false)]
    [InlineData(VisualTags.Foam, false)]
    [InlineData(VisualTags.Bush, false)]
    [InlineData(VisualTags.Carpet, false)]
    public void Only_things_that_leave_the_board_fly(VisualTags kind, bool flies)
    {
        using var board = Play(OneMatch, 5, Goal(kind, 4));
        // The board has one goal, so Single finds its entity. Whether its pieces fly is marked
        // there with GoalFlyComponent.
        var goal = board.World.Query<MissionGoalComponent, TagDataComponent>().Single;
        Assert.Equal(flies, board.World.Has<GoalFlyComponent>(goal));
    }

    [Fact]
    public void Goals_stand_beside_each_other_as_the_window_wants()
    {
        Assert.Equal([15], GoalsPositionHelper.GetLevelGoals(1, GoalsPositionHelper.FieldGoals));
        // Two goals stand equally far to the left and right of 0, which puts them 181.6 apart.
        Assert.Equal([-90.8f, 90.8f], GoalsPositionHelper.GetLevelGoals(2, GoalsPositionHelper.EnterLevelGoals));
        Assert.Equal(new float[4], GoalsPositionHelper.GetLevelGoals(4, 0));
        Assert.Throws<ArgumentOutOfRangeException>(() => GoalsPositionHelper.GetLevelGoals(2, 3));
    }

    [Fact]
    public void The_figures_of_a_level_are_ready_once_it_ended()
    {
        using var board = Play(OneMatch, 5, Goal(VisualTags.RedItem, 9), Goal(VisualTags.Box, 1), Goal(VisualTags.BlueItem, 2));
        M3MovesBuyData? bought = null;
        board.World.System<AnalyticSystem>().OnM3MovesBuy += data => bought = data;
        board.Swipe(0, 0, Cell.Up);
        board.RunToRest();

        // Both components are requests. They are answered in the Step that follows, so the results
        // are read after it.
        board.World.Create(new AnalyticMovesBuyComponent());
        var end = board.World.Create(new AnalyticMissionActionComponent(AnalyticMissionAction.End, AnalyticFailReason.Exit));
        board.Step();
        Assert.True(board.World.Get<AnalyticMissionActionComponent>(end).IsReadyToFinish);
        // Boxes have no number of their own.
        Assert.Equal([new(2, 3, StoredType.Statistic), new(2, 6, StoredType.Goal), new(4, 2, StoredType.Goal)], board.Board.Statistics.GetData());
        // Three of nine reds are collected, which leaves 6, and both blues are still wanted. The
        // box goal is passed over, so blue moves up to Goal_2 and Goal_3 stays 0.
        Assert.Equal((1, 6, 2, 0), (bought!.Value.StepsSpend, bought.Value.Goal_1, bought.Value.Goal_2, bought.Value.Goal_3));
        Assert.InRange(bought.Value.IdentId, 1, long.MaxValue);
    }

    [Fact]
    public void A_level_left_before_the_first_move_has_no_figures()
    {
        using var board = Play(OneMatch, 5, Goal(VisualTags.RedItem, 9));
        var end = board.World.Create(new AnalyticMissionActionComponent(AnalyticMissionAction.End, AnalyticFailReason.Exit));
        board.Step();
        // The request is marked as ready even with nothing to report, so whoever waits for it can
        // go on.
        Assert.True(board.World.Get<AnalyticMissionActionComponent>(end).IsReadyToFinish);
        Assert.Empty(board.Board.Statistics.GetData());
    }
}
