using Cloudlift.Engine.Assets;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Tests.Match3;

/// One move has one outcome, however often the window is drawn: by a slow machine, behind other windows, on a fast screen.
public class FrameRateTests
{
    const int Stutters = 0;

    /// Frames a second.
    static readonly int[] Rates = [60, 10, 15, 30, 144, Stutters];

    /// A tap on a cell of the lowest row, or a swap to the right. Poles stand at the left edges of the cells 1 and 4; mist keeps the one beside it.
    /// The goals are 99 lyres, boxes and red pieces.
    [Theory]
    [InlineData("r g r H g r g r", "tap 3", ". . . . . . . ., 0 poles, 99 99 95 to go")]
    [InlineData("L g O L b g", "tap 2", "L . . L . g, 0 poles, 97 99 99 to go")]
    [InlineData("r A g b L", "tap 1", ". . . b L, 1 poles, 98 99 98 to go")]
    [InlineData("L R R b L X5 S3 C3", "swap 1", "L . . . L X4 S2 C2, 0 poles, 97 99 99 to go")]
    [InlineData("b r R r% r~ r&3 r: r", "swap 1", "b . . r r~ r&2 r ., 2 poles, 99 99 97 to go")]
    [InlineData("X3 C3 G3 L X5 B4 / b r&3 O O r~ r", "swap 2", "X2 C2 G2 L X4 B3 / . r&2 . . r ., 1 poles, 98 99 98 to go")]
    [InlineData("X3 C3 G3 L X5 B4 / b r&3 H O r~ r", "swap 2", "X2 C2 G2 L X4 B3 / . r&2 . . r ., 1 poles, 98 99 98 to go")]
    [InlineData("X3 C3 G3 L X5 B4 / b r&3 I H r~ r", "swap 2", "X3 C3 G3 L X5 B4 / . r&2 . . r ., 1 poles, 98 99 98 to go")]
    [InlineData("X3 C3 G3 L X5 B4 / b r&3 A A r~ r", "swap 2", "X2 C3 G2 L X4 B4 / b r&2 . . r r, 2 poles, 98 99 99 to go")]
    [InlineData("r y r g y r y r / y g y y g y g y / g y R O y b y b", "swap 2", ". . . . . . . . / . . . . . . . . / . . . . . . . ., 0 poles, 99 99 95 to go")]
    [InlineData("# # r X3 # # / U6 # F C3 W # / g r O b y E3Q", "tap 2", "# # . X2 # # / U3 # . C2 W # / . . . . . QE3, 0 poles, 99 99 97 to go")]
    public void A_move_has_one_outcome(string picture, string move, string outcome)
    {
        foreach (var rate in Rates)
        {
            using var board = new TestBoard(picture, level =>
            {
                foreach (var x in new[] { 1, 4 })
                    level.LevelWalls.Add(new() { IsVertical = true, PosIntX = x, PosIntY = 0, EndIntX = x, EndIntY = 1 });
                foreach (var goal in new[] { VisualTags.Lyre, VisualTags.Box, VisualTags.RedItem })
                    level.LevelGoals.Add(new() { ItemType = goal, Count = 99 });
            });
            var hand = board.World.System<InputProcessSystem>();
            if (move.StartsWith("tap", StringComparison.Ordinal))
                hand.AddClick(new(move[^1] - '0', 0));
            else
                hand.AddSwipe(new(move[^1] - '0', 0), Cell.Right);
            foreach (var frame in Frames(rate, seconds: 6))
                board.Board.Update(frame);
            board.RunToRest();
            var goals = board.World.Query(Goals.Open).ToArray().Select(goal => board.World.Get<GoalAmountComponent>(goal).Value);
            var found = $"{board.ToString().Replace("\n", " / ")}, {board.World.Query<WallComponent, PositionComponent>().Count} poles, {string.Join(' ', goals)} to go";
            Assert.Equal((rate, outcome), (rate, found));
        }
    }

    [Theory]
    [InlineData("31", 10)]
    [InlineData("49", 15)]
    [InlineData("52", 144)]
    [InlineData("56", Stutters)]
    [InlineData("63", 30)]
    public void So_has_a_whole_game(string level, int rate) => Assert.Equal(Play(level, 60), Play(level, rate));

    /// The board before each move, by the moves that the game would hint.
    static List<string> Play(string name, int rate)
    {
        using var board = new TestBoard(LevelReader.Read(File.ReadAllText(Folder.Content().Resolve($"levels/{name}.xml")), name)) { IsMixed = true };
        var (adapter, hint, isOver, boards) = (new M3TestAdapter(board.Board), board.World.Query<HintCountdownComponent>(), false, new List<string>());
        board.Board.Mission.OnMissionComplete += (_, _) => isOver = true;
        foreach (var frame in Frames(rate, seconds: 90))
        {
            board.Board.Update(frame);
            if (isOver || boards.Count == 12)
                break;
            if (!adapter.CanMakeTurn || hint.IsEmpty)
                continue;
            boards.Add($"{board.MovesLeft} moves left\n{board}");
            adapter.MakeHintedMove();
            // Until it has begun.
            board.Step(2);
        }
        return boards;
    }

    [Fact]
    public void So_has_what_follows_a_victory()
    {
        var ends = Rates.Select(rate =>
        {
            using var board = new TestBoard("r O g r b r / g b r A r g / b g H b g r / r b g r y b", level =>
            {
                TestBoard.Refill(level);
                level.AccumBonus.BonusItems = [new() { bonusType = VisualTags.Boomerang, count = 9 }];
            });
            board.World.Create(new BoosterRewardReadyComponent());
            board.World.Create(new FinishStateComponent());
            var bonus = new EndBonus(board.Board);
            foreach (var frame in Frames(rate, seconds: 120))
                if (bonus.Proceed())
                    break;
                else
                    board.Board.Update(frame);
            Assert.True(bonus.IsOver);
            board.RunToRest();
            return board.ToString();
        });
        Assert.Single(ends.Distinct());
    }

    static IEnumerable<float> Frames(int rate, float seconds)
    {
        var chance = new Random(1);
        for (float frame; seconds > 0; seconds -= frame)
            yield return frame = rate != Stutters ? 1f / rate : chance.Next(9) == 0 ? 0.1f : 0.004f + 0.03f * chance.NextSingle();
    }
}
