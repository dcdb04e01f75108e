using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Tests.Match3;

public class RandomColorGeneratorTests
{
    [Theory]
    [InlineData(4, 7, 7)]
    [InlineData(5, 9, 9)]
    [InlineData(6, 7, 7)]
    public void A_new_board_has_no_match_but_a_move(int colours, int width, int height)
    {
        using var log = Log.Capture();
        var random = new RandomHelper();
        random.Restart(7);
        for (var board = 0; board < 400; board++)
        {
            var level = Board(colours, width, height);
            var cells = Generate(level, random);

            Assert.Equal(width * height, cells.Count);
            Assert.DoesNotContain(cells.Keys, cell => IsMatched(cells, cell));
            Assert.True(HasMove(cells), $"board {board} cannot be played:\n{Picture(cells, width, height)}");
        }
        Assert.Empty(log.Lines);
    }

    [Fact]
    public void A_group_shares_one_colour_and_another_group_a_different_one()
    {
        var level = Board(6, 5, 5);
        foreach (var item in level.LevelFieldItems)
            item.Layer = (item.PosX, item.PosY) switch { (0, 0) or (4, 0) or (2, 4) => 1, (4, 4) or (0, 4) => 2, (2, 2) => 9, _ => 0 };
        var cells = Generate(level, new RandomHelper());

        Assert.True(cells[new(0, 0)] == cells[new(4, 0)] && cells[new(4, 0)] == cells[new(2, 4)]);
        Assert.Equal(cells[new(4, 4)], cells[new(0, 4)]);
        Assert.NotEqual(cells[new(0, 0)], cells[new(4, 4)]);
        Assert.DoesNotContain(cells.Keys, cell => IsMatched(cells, cell));
    }

    [Fact]
    public void Every_frame_gets_a_move_of_its_own()
    {
        var random = new RandomHelper();
        random.Restart(3);
        for (var board = 0; board < 100; board++)
        {
            var level = Board(6, 5, 12);
            level.FrameScheme = new() { SizeX = 5, SizeY = 6, Frames = [new() { PosY = 6 }, new()] };
            var cells = Generate(level, random);
            foreach (var bottom in (int[])[0, 6])
                Assert.True(HasMove(cells.Where(c => c.Key.Y >= bottom - 2 && c.Key.Y < bottom + 8).ToDictionary()));
        }
    }

    [Theory]
    [InlineData("", 100, 100)]
    [InlineData("ice", 0, 30)]
    [InlineData("walls", 0, 30)]
    public void A_move_is_only_planted_where_it_can_be_made(string inTheWay, int atLeast, int atMost)
    {
        var random = new RandomHelper();
        random.Restart(11);
        var moves = 0;
        for (var board = 0; board < 100; board++)
        {
            // In a column of four there is room for a single kind of move.
            var level = Board(6, 1, 4);
            for (var y = 0; y < 4; y++)
                if (inTheWay == "ice")
                    level.LevelFieldItems.Add(new() { ItemType = VisualTags.Ice, PosY = y });
                else if (inTheWay == "walls")
                    level.LevelWalls.Add(new() { PosIntY = y });
            if (HasMove(Generate(level, random)))
                moves++;
        }
        Assert.InRange(moves, atLeast, atMost);
    }

    [Fact]
    public void A_cell_that_no_colour_suits_starts_empty_and_is_named()
    {
        using var log = Log.Capture();
        var level = Board(1, 3, 1);
        var cells = Generate(level, new RandomHelper());
        Assert.Equal(2, cells.Values.Count(colour => colour == VisualTags.RedItem));
        Assert.Contains("Invalid random color config at", Assert.Single(log.Errors));
    }

    [Fact]
    public void Colours_come_by_weight()
    {
        var chance = new RandomHelper();
        chance.Restart(5);
        var colours = new WeighedRandom(chance);
        colours.Add(VisualTags.GreenItem, 300);
        colours.Add(VisualTags.RedItem, 100);
        var unfit = new KindSet();
        Assert.InRange(Enumerable.Range(0, 600).Count(_ => colours.Generate(unfit) == VisualTags.RedItem), 100, 200);

        unfit.Add(VisualTags.RedItem);
        Assert.Equal(VisualTags.GreenItem, colours.Generate(unfit));
        unfit.Add(VisualTags.GreenItem);
        Assert.Equal(VisualTags.None, colours.Generate(unfit));
    }

    [Fact]
    public void The_move_of_the_start_can_be_made_also_between_boxes()
    {
        var random = new RandomHelper();
        for (var seed = 1; seed <= 100; seed++)
        {
            random.Restart(seed);
            var level = Board(colours: 6, 7, 7);
            var boxes = Enumerable.Range(0, 49).OrderBy(_ => random.Next(1000)).Take(16).Select(i => new Cell(i % 7, i / 7)).ToHashSet();
            level.LevelFieldItems.AddRange(boxes.Select(cell => new FieldComponentScheme { ItemType = VisualTags.Box, PosX = cell.X, PosY = cell.Y }));
            var free = Generate(level, random).Where(cell => !boxes.Contains(cell.Key)).ToDictionary();
            Assert.True(HasMove(free), $"seed {seed}");
        }
    }

    // ---- A board of free cells, and what a player would see in it

    static LevelXml Board(int colours, int width, int height)
    {
        var level = new LevelXml();
        for (var kind = VisualTags.RedItem; kind < VisualTags.RedItem + colours; kind++)
            level.LevelCommonEmitters.Add(new() { ItemType = kind, Amount = 100 });
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                level.LevelTiles.Add(new() { Pos2IntX = x, Pos2IntY = y });
                level.LevelFieldItems.Add(new() { ItemType = VisualTags.RandomColorItem, PosX = x, PosY = y });
            }
        return level;
    }

    static Dictionary<Cell, VisualTags> Generate(LevelXml level, RandomHelper random)
    {
        new RandomColorGenerator(level, random).GenerateField();
        return level.LevelFieldItems.Where(i => i.ItemType is > VisualTags.None and <= VisualTags.VioletItem)
            .ToDictionary(i => new Cell(i.PosX, i.PosY), i => i.ItemType);
    }

    static bool HasMove(Dictionary<Cell, VisualTags> cells)
    {
        foreach (var a in cells.Keys.ToArray())
            foreach (var b in (Cell[])[a + Cell.Right, a + Cell.Up])
            {
                if (!cells.ContainsKey(b))
                    continue;
                (cells[a], cells[b]) = (cells[b], cells[a]);
                var found = IsMatched(cells, a) || IsMatched(cells, b);
                (cells[a], cells[b]) = (cells[b], cells[a]);
                if (found)
                    return true;
            }
        return false;
    }

    static bool IsMatched(Dictionary<Cell, VisualTags> cells, Cell cell)
    {
        bool Same(int x, int y) => cells.GetValueOrDefault(cell + new Cell(x, y)) == cells[cell];
        foreach (var (x, y) in ((int, int)[])[(1, 0), (0, 1)])
            if ((Same(x, y) && Same(2 * x, 2 * y)) || (Same(-x, -y) && Same(x, y)) || (Same(-x, -y) && Same(-2 * x, -2 * y)))
                return true;
        foreach (var (x, y) in ((int, int)[])[(1, 1), (1, -1), (-1, 1), (-1, -1)])
            if (Same(x, 0) && Same(0, y) && Same(x, y))
                return true;
        return false;
    }

    static string Picture(Dictionary<Cell, VisualTags> cells, int width, int height) => string.Join('\n',
        Enumerable.Range(0, height).Reverse().Select(y => string.Concat(Enumerable.Range(0, width).Select(x => cells[new(x, y)].ToString()[0]))));
}
