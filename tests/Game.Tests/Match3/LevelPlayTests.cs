using Cloudlift.Engine.Assets;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Tests.Match3;

public class LevelPlayTests
{
    public static TheoryData<string> Levels => [.. Directory.GetFiles(Folder.Content().Resolve("levels"), "*.xml").Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal)];

    /// By the moves that the game itself would hint.
    [Theory, MemberData(nameof(Levels))]
    public void Every_level_can_be_played_to_its_end(string name)
    {
        var level = LevelReader.Read(File.ReadAllText(Folder.Content().Resolve($"levels/{name}.xml")), name);
        using var board = new TestBoard(level) { IsMixed = true };
        var isOver = false;
        board.Board.Mission.OnMissionComplete += (_, _) => isOver = true;
        var (hinted, found) = (board.World.Query<HasMoveComponent, PositionComponent>(), board.World.Query<HintCountdownComponent>());

        for (var calm = 0f; !isOver; board.Step())
        {
            calm = found.IsEmpty ? calm + TestBoard.Frame : 0;
            Assert.True(calm < 60, $"nothing goes on:\n{board}");
            if (found.IsEmpty)
                continue;
            var item = hinted.ToArray().OrderBy(item => board.World.Get<HasMoveComponent>(item).SwipeDirection == Cell.Zero).First();
            var (cell, direction) = (board.World.Get<PositionComponent>(item).Position, board.World.Get<HasMoveComponent>(item).SwipeDirection);
            if (direction == Cell.Zero)
                board.Tap(cell.X, cell.Y);
            else
                board.Swipe(cell.X, cell.Y, direction);
        }
        board.RunToRest();
    }

    [Theory]
    [InlineData("5", 1)]
    [InlineData("52", 2)]
    [InlineData("56", 1)]
    [InlineData("63", 1)]
    public void Pauses_change_nothing_in_a_whole_game(string name, int seed) => Assert.Equal(Play(name, seed, hasPauses: false), Play(name, seed, hasPauses: true));

    /// The board before each move, by the moves that the game would hint. Game time stands still during a pause.
    static List<string> Play(string name, int seed, bool hasPauses)
    {
        using var board = new TestBoard(LevelReader.Read(File.ReadAllText(Folder.Content().Resolve($"levels/{name}.xml")), name), seed) { IsMixed = true };
        var (adapter, chance, isOver, boards) = (new M3TestAdapter(board.Board), new Random(seed), false, new List<string>());
        board.Board.Mission.OnMissionComplete += (_, _) => isOver = true;
        for (var left = 60 / TestBoard.Frame; left > 0 && !isOver; left--)
        {
            if (hasPauses && chance.Next(40) == 0)
            {
                board.Board.LifeTime.Pause();
                for (var frames = chance.Next(1, 30); frames > 0; frames--)
                    board.Board.Update(0);
                board.Board.LifeTime.Play();
            }
            board.Step();
            if (!adapter.CanMakeTurn || board.World.Query<HintCountdownComponent>().IsEmpty)
                continue;
            boards.Add($"{board.MovesLeft} moves left\n{board}");
            adapter.MakeHintedMove();
        }
        return boards;
    }

    [Theory]
    [InlineData("1", VisualTags.RedItem, VisualTags.RedItem, VisualTags.RedItem)]
    [InlineData("4", VisualTags.CyanItem, VisualTags.CyanItem, VisualTags.CyanItem, VisualTags.CyanItem, VisualTags.CyanItem)]
    [InlineData("19", VisualTags.YellowItem, VisualTags.YellowItem, VisualTags.YellowItem)]
    [InlineData("21", VisualTags.VioletItem, VisualTags.VioletItem, VisualTags.VioletItem)]
    [InlineData("25", VisualTags.RedItem, VisualTags.RedItem, VisualTags.RedItem)]
    [InlineData("27", VisualTags.GreenItem, VisualTags.GreenItem, VisualTags.GreenItem)]
    [InlineData("30", VisualTags.VioletItem, VisualTags.VioletItem, VisualTags.VioletItem)]
    [InlineData("32", VisualTags.BlueItem, VisualTags.Rope, VisualTags.BlueItem)]
    [InlineData("34", VisualTags.RedItem, VisualTags.Ice, VisualTags.Ice)]
    [InlineData("36", VisualTags.GreenItem, VisualTags.GreenItem, VisualTags.GreenItem)]
    [InlineData("43", VisualTags.YellowItem, VisualTags.YellowItem, VisualTags.YellowItem)]
    [InlineData("45", VisualTags.RedItem, VisualTags.RedItem, VisualTags.RedItem)]
    [InlineData("48", VisualTags.GreenItem, VisualTags.GreenItem, VisualTags.GreenItem)]
    [InlineData("51", VisualTags.GreenItem, VisualTags.GreenItem, VisualTags.GreenItem)]
    [InlineData("52", VisualTags.BlueItem, VisualTags.BlueItem, VisualTags.BlueItem)]
    [InlineData("54", VisualTags.RedItem, VisualTags.RedItem, VisualTags.RedItem)]
    [InlineData("56", VisualTags.GreenItem, VisualTags.GreenItem, VisualTags.GreenItem, VisualTags.GreenItem)]
    [InlineData("62", VisualTags.GreenItem, VisualTags.GreenItem, VisualTags.GreenItem)]
    public void The_first_hint_teaches_what_the_level_is_about(string name, params VisualTags[] items)
    {
        var document = File.ReadAllText(Folder.Content().Resolve($"levels/{name}.xml"));
        for (var seed = 1; seed <= 10; seed++)
        {
            using var board = new TestBoard(LevelReader.Read(document, name), seed);
            board.Run(1);
            Assert.Equal(items, board.World.Query<HintShownComponent>().ToArray().Select(item => board.View(item).TargetTag));
        }
    }
}
