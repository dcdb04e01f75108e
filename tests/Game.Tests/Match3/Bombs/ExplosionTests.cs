using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3.Bombs;

public class ExplosionTests
{
    const string Field = """
        r g b y c v r g b
        g b y c v r g b y
        b y c v r g b y c
        y c v r g b y c v
        c v r g b y c v r
        v r g b y c v r g
        r g b y c v r g b
        g b y c v r g b y
        b y c v r g b y c
        """;

    [Theory]
    [InlineData(nameof(BombAreaHelper.PointBombArea), 1, 0.1f)]
    [InlineData(nameof(BombAreaHelper.PlaneArea), 5, 0.2f)]
    [InlineData(nameof(BombAreaHelper.PlaneComboArea), 9, 0.2f)]
    [InlineData(nameof(BombAreaHelper.Bomb5Area), 21, 0.18f)]
    [InlineData(nameof(BombAreaHelper.ComboBombArea), 37, 0.18f)]
    public void Each_area_hits_its_cells(string name, int cells, float lockTime)
    {
        var area = (BombArea)typeof(BombAreaHelper).GetField(name)!.GetValue(null)!;
        Assert.Equal((cells, lockTime), (area.Cells.Length, area.LockTime));
        var centre = new Cell(4, -4);
        var contained = 0;
        for (var x = -5; x <= 5; x++)
            for (var y = -5; y <= 5; y++)
                contained += area.Contains(centre, centre + new Cell(x, y)) ? 1 : 0;
        Assert.Equal(cells, contained);
        foreach (var (offset, ring) in area.Cells)
            Assert.True(area.Contains(centre, centre + offset) && ring is >= 1 and <= 3);
    }

    [Fact]
    public void Cells_come_row_by_row() =>
        Assert.Equal([(new(0, -1), 2), (new(-1, 0), 2), (new(0, 0), 1), (new(1, 0), 2), (new Cell(0, 1), 2)], BombAreaHelper.PlaneArea.Cells.ToArray());

    [Fact]
    public void An_area_bomb_locks_its_places_then_takes_their_items()
    {
        using var board = new TestBoard(Field, level => level.LevelFieldItems.Find(i => i is { PosX: 4, PosY: 4 })!.ItemType = VisualTags.Bomb);
        board.Tap(4, 4);
        while (board.World.Query<FieldBlockComponent>().IsEmpty)
            board.Step();
        var (locked, hits) = (board.World.Query<FieldBlockComponent, PositionComponent>(), board.World.Query<SplitCollectComponent>());
        Assert.Equal((21, 21), (locked.Count, hits.Count));
        Assert.All(locked.ToArray(), place => Assert.True(BombAreaHelper.Bomb5Area.Contains(new(4, 4), board.World.Get<PositionComponent>(place).Position)));
        Assert.Single(hits.ToArray().Select(hit => board.World.Get<SplitCollectComponent>(hit).SourceId).Distinct());

        Assert.InRange(Seconds(board, () => !board.World.Query<SplitCollectReadyComponent>().IsEmpty), 0.08f, 0.12f);
        Assert.InRange(Seconds(board, () => board.World.Has<CollectHandlerComponent>(board[4, 6])), 0.06f, 0.12f);
        board.RunToRest();
        Assert.Equal(21, board.World.Query<FieldPlaceEmptyComponent>().Count);
        Assert.True(board.World.Query<ExplosionComponent>().IsEmpty);
        board.CheckPlaces();
    }

    [Fact]
    public void Bombs_set_off_bombs_and_each_cell_is_cleared_once()
    {
        // Two side by side, one that only the second reaches, in a corner of the board.
        using var board = new TestBoard("r r r r r r / r r r r r r / O O r O r r");
        board.World.Add(board[0, 0], new CollectHandlerComponent());
        board.World.Add(board[1, 0], new CollectHandlerComponent());
        var sources = new HashSet<int>();
        for (var frame = 0; frame < 90; frame++)
        {
            board.Step();
            foreach (var hit in board.World.Query<SplitCollectComponent>())
                sources.Add(board.World.Get<SplitCollectComponent>(hit).SourceId);
        }
        Assert.Equal(3, sources.Count);
        board.RunToRest();
        board.Expect(". . . . . . / . . . . . . / . . . . . r");
        board.CheckPlaces();
    }

    [Fact]
    public void An_explosion_takes_a_layer_of_each_obstacle()
    {
        using var board = new TestBoard("X3 C r / X O S2 / r X r");
        board.Tap(1, 1);
        board.RunToRest();
        board.Expect("X2 . . / . . . / . . S");
    }

    static float Seconds(TestBoard board, Func<bool> until)
    {
        for (var frames = 0; frames < 100; frames++)
        {
            if (until())
                return frames * TestBoard.Frame;
            board.Step();
        }
        return float.NaN;
    }
}
