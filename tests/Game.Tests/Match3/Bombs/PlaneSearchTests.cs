using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

/// Small boards, their goals, and where planes go, one after the other: "1,0 2,0 | 0,0" sends the first to one of two cells.
public class PlaneSearchTests
{
    [Theory]
    // Foam before anything else, then obstacles, then the way of vases ...
    [InlineData("F r X F", "Foam RedItem Box", "0,0 | 3,0 | 2,0 | 1,0")]
    [InlineData("r X~ g r~2", "Mist", "1,0 3,0 | 1,0 3,0")]
    [InlineData("r X / V g", "Vase Box", "1,1 | 0,1 1,0 0,0 1,1")]
    [InlineData("# # r G / U # G g", "Bush GiftBox", "0,0 3,1 2,0 | 0,0 3,1 2,0 | 0,0 3,1 2,0")]
    // What is no goal is no target, whatever lies over it; a goal is one for two planes, when there is no other.
    [InlineData("X F% r g", "RedItem", "2,0 | 2,0")]
    // A vase: what holds it, obstacles under it, colours, bombs.
    [InlineData("r V& / X O / X g / r r", "Vase", "1,3 | 1,0 1,1 | 1,0 1,1 | 1,2")]
    [InlineData("V / _ / r", "Vase", "0,0")]
    // Wheels make vases. One cell of each.
    [InlineData("# # # # / W # W # / r r r r", "Vase", "0,1 1,1 0,2 1,2 2,1 3,1 2,2 3,2 | 0,1 1,1 0,2 1,2 2,1 3,1 2,2 3,2 | 0,0 1,0 2,0 3,0")]
    // Whatever lies under mist last.
    [InlineData("B~ B r", "FlowerChip", "1,0 | 0,0 | 0,0 1,0 2,0")]
    [InlineData("X~ g X r X~", "Box", "2,0 | 0,0 4,0 | 0,0 4,0")]
    // Goal colours, covered ones first (one plane for the cover, one for the item), and once more with the others; then bombs that are goals; then any colour.
    [InlineData("r g r% y", "RedItem", "2,0 | 2,0 | 0,0 2,0 | 0,0 2,0")]
    [InlineData("A O% H r R", "RocketVertical Boomerang", "1,0 | 0,0 | 1,0 2,0 | 1,0 2,0")]
    [InlineData("O r", "Bomb", "1,0 | 0,0 1,0")]
    // Nothing to gain: anywhere, also where nothing stands, but never a vase.
    [InlineData("V . X", "Cupid", "1,0 2,0 | 1,0 2,0")]
    public void Planes_go_where_the_goals_need_them(string picture, string goals, string targets)
    {
        var wanted = targets.Split(" | ");
        for (var seed = 1; seed <= 5; seed++)
        {
            using var board = new TestBoard(picture, level => AddGoals(level, goals), seed);
            Check(wanted, Send(board, wanted.Length), canShare: true);
            board.RunToRest();
        }
    }

    [Fact]
    public void A_fresco_is_opened_where_least_covers_it_and_the_player_cannot_reach()
    {
        using var board = new TestBoard("r X g X y", level =>
        {
            AddGoals(level, "Fresco");
            for (var x = 0; x < 4; x++)
                level.FrescoBlocker.Add(new() { PosX = x, Id = 1, Layer = x / 2 });
            // It covers nothing.
            level.FrescoBlocker.Add(new() { PosX = 4 });
        });
        Check(["1,0", "0,0", "3,0", "2,0"], Send(board, 4));
        board.RunToRest();
    }

    [Fact]
    public void Trays_are_hit_anywhere()
    {
        using var board = new TestBoard(". . r / . . r", level =>
        {
            AddGoals(level, "Tray");
            level.TrayItems.Add(new() { TrayParts = [VisualTags.RedItem, VisualTags.BlueItem] });
        });
        Check(["0,0 0,1 1,0 1,1", "0,0 0,1 1,0 1,1"], Send(board, 2));
        board.RunToRest();
    }

    [Fact]
    public void Planes_take_carpet_far_away_and_open_what_stands_on_it()
    {
        using var board = new TestBoard("X r b g r b X", level => AddGoals(level, "Carpet"));
        foreach (var x in new[] { 0, 1, 5 })
            board.World.Add<CarpetComponent>(board.Board.Places[new(x, 0)]);
        // Five cells away is near, and obstacles come after colours.
        Check(["2,0 3,0 4,0", "2,0 3,0 4,0", "2,0 3,0 4,0", "6,0"], Send(board, 4, hasCarpet: true));
        board.RunToRest();

        using var wide = new TestBoard("X r b X r b r b", level => AddGoals(level, "Carpet"));
        wide.World.Add<CarpetComponent>(wide.Board.Places[new(3, 0)]);
        Check(["6,0 7,0", "6,0 7,0", "1,0 2,0 4,0 5,0"], Send(wide, 3, hasCarpet: true));
        Check(["3,0", "0,0"], Send(wide, 2));
        wide.RunToRest();
    }

    static void AddGoals(LevelXml level, string kinds)
    {
        foreach (var kind in kinds.Split(' '))
            level.LevelGoals.Add(new() { ItemType = Enum.Parse<VisualTags>(kind), Count = 99 });
    }

    /// Planes from the lower left cell, at once.
    static Cell[] Send(TestBoard board, int count, bool hasCarpet = false)
    {
        var planes = Enumerable.Range(0, count).Select(_ => PlaneHelper.BolideIniter(board.Board, new(0, 0), VisualTags.PointBomb, hasCarpet)).ToArray();
        board.Step(7);
        return [.. planes.Select(plane => board.World.Get<PlaneTargetComponent>(plane).Target)];
    }

    static void Check(string[] wanted, Cell[] targets, bool canShare = false)
    {
        var cells = targets.Select(cell => $"{cell.X},{cell.Y}").ToArray();
        for (var i = 0; i < wanted.Length; i++)
            Assert.True(wanted[i].Split(' ').Contains(cells[i]), $"expected {string.Join(" | ", wanted)}, found {string.Join(" | ", cells)}");
        Assert.True(canShare || cells.Distinct().Count() == cells.Length, $"two planes share a cell: {string.Join(" | ", cells)}");
    }
}
