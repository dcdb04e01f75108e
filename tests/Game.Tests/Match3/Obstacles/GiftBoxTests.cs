using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Obstacles;

/// Gift boxes and flower beds: what throws things onto the board.
public class GiftBoxTests
{
    static TestBoard Play(string picture, VisualTags gift, int amount, int area, Action<LevelXml>? and = null) => new(picture, level =>
    {
        var box = level.LevelFieldItems.Find(item => item.ItemType == VisualTags.GiftBox)!;
        level.LevelFieldItems.Remove(box);
        level.GiftBoxes.Add(new() { PosX = box.PosX, PosY = box.PosY, Area = area, GiftBoxDrop = [new() { ItemType = gift, AmountMin = amount, AmountMax = amount }] });
        and?.Invoke(level);
    });

    static void Hit(TestBoard board, int x, int y) => board.World.Add(board[x, y], board.Board.CollectDelays.WithShortDelay);

    [Theory]
    [InlineData("G r y g", VisualTags.Bomb, 1, 0, ". O y g", "beside the box, when it says nothing")]
    [InlineData("G r y g", VisualTags.Rainbow, 2, 2, ". R R g", "as far as it says")]
    [InlineData("G X r y", VisualTags.Bomb, 1, 1, ". X O y|. X r O", "anywhere, when there is no room")]
    [InlineData("G r X X", VisualTags.Bomb, 3, 1, ". O X X", "fewer, when there is no more room at all")]
    [InlineData("G g . r", VisualTags.Bomb, 2, 3, ". O O r", "other colours, empty places, and last what a goal asks for")]
    [InlineData("G r y g", VisualTags.Ice, 2, 2, ". r% y% g", "ice covers what stands there")]
    [InlineData("G X S O r y", VisualTags.Rope, 1, 4, ". X S& O& r& y|. X S& O& r y&", "and, besides, all stones and bombs around")]
    [InlineData("G X S O r y", VisualTags.Sand, 1, 4, ". X S O : y", "sand only in place of a colour: it would bury a stone or bomb for good")]
    [InlineData("G r% g& y~", VisualTags.Bomb, 3, 3, ". r% g& y~", "never what is covered")]
    public void Gifts_land_where_there_is_room(string before, VisualTags gift, int amount, int area, string after, string what)
    {
        using var board = Play(before, gift, amount, area, level => level.LevelGoals.Add(new() { ItemType = VisualTags.RedItem, Count = 9 }));
        Hit(board, 0, 0);
        board.RunToRest();
        Assert.True(after.Split('|').Contains(board.ToString()), $"{what}: {board}");
        board.CheckPlaces();
    }

    [Fact]
    public void Each_box_opens_with_its_last_layer_and_only_once()
    {
        using var board = new TestBoard(". g y b r .", level => level.GiftBoxes.AddRange(
        [
            new() { PosX = 0, Layer = 1, Area = 9, GiftBoxDrop = [Gift(VisualTags.Bomb)] },
            new() { PosX = 5, Area = 9, GiftBoxDrop = [Gift(VisualTags.Rainbow), Gift(VisualTags.Boomerang)] },
        ]));
        static GiftBoxDropScheme Gift(VisualTags kind) => new() { ItemType = kind, AmountMin = 1, AmountMax = 1 };
        Hit(board, 0, 0);
        Hit(board, 5, 0);
        board.RunToRest();
        Assert.Equal("AGR", string.Concat(board.ToString().Where("GOAR".Contains).Order()));
        Hit(board, 0, 0);
        board.RunToRest();
        Assert.Equal("AOR", string.Concat(board.ToString().Where("GOAR".Contains).Order()));
        board.CheckPlaces();
    }

    [Theory]
    [InlineData("B r g y b c", "B3 f f f f c", "CyanItem", "four flowers")]
    [InlineData("B r g . r X", "B3 f f f f X", "RedItem", "empty places too")]
    [InlineData("B r g g g y", "B3 r f f f f", "RedItem", "goal colours last")]
    [InlineData("B r A H O R", "B3 f f f f R", "RedItem", "bombs when there is nothing else, the best last")]
    [InlineData("B r f X r% r~", "B3 f f X r% r~", "Cupid", "no flower, nothing under a cover, no obstacle")]
    [InlineData("B2 r g y b c", "B r g y b c", "Cupid", "not before its last layer")]
    public void A_flower_bed_blooms_and_grows_again(string before, string after, string goal, string what)
    {
        using var board = new TestBoard(before, level => level.LevelGoals.Add(new() { ItemType = Enum.Parse<VisualTags>(goal), Count = 9 }));
        // Four flowers in a row would match.
        board.World.System<MatchingSystem>().Enabled = false;
        Hit(board, 0, 0);
        board.Run(3);
        Assert.True(after == board.ToString(), $"{what}: {board}");
        board.World.System<MatchingSystem>().Enabled = true;
        board.RunToRest();
        board.CheckPlaces();
    }
}
