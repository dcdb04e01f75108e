using System.Numerics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class GeometryTests
{
    [Theory]
    [InlineData(-3.5f, -3.5f, 0, 0)] // the lower left corner is the cell's own
    [InlineData(-1.5f, -3.5f, 1, 0)] // the right edge belongs to the next cell
    [InlineData(-3.6f, -9f, -1, -6)] // beyond the board cells go on, below zero too
    public void A_point_lies_in_the_cell_whose_lower_left_edges_it_touches(float x, float y, int cellX, int cellY)
    {
        var positions = new FieldPositionHelper { ZeroCell = new(-3.5f, -3.5f), CellSize = new(2, 1) };
        Assert.Equal(new Cell(cellX, cellY), positions.GetTile(new Vector2(x, y)));
        Assert.Equal(new Cell(cellX, cellY), positions.GetTile(positions.GetCellCenterPosition(new Cell(cellX, cellY))));
    }

    [Fact]
    public void Near_counts_steps_along_the_grid()
    {
        Assert.True(FieldPositionHelper.IsNearTiles(new(1, 1), new(1, 2), out var direction, 1));
        Assert.Equal(Cell.Down, direction);
        Assert.False(FieldPositionHelper.IsNearTiles(new(1, 1), new(2, 2), out direction, 1));
        Assert.Equal(Cell.Zero, direction);
    }

    [Fact]
    public void The_rectangle_of_a_level_holds_its_holes_but_they_are_no_cells()
    {
        var matrix = new FieldMatrixHelper();
        Assert.True(matrix.AddCell(new() { Pos2IntX = -2, Pos2IntY = 1, Booster = 1 }));
        Assert.True(matrix.AddCell(new() { Pos2IntX = 5, Pos2IntY = -1 }));
        Assert.False(matrix.AddCell(new() { Pos2IntX = -2, Pos2IntY = 1, Booster = 2 }));

        Assert.Equal((8, 3), (matrix.XLength, matrix.YLength));
        Assert.True(matrix.ContainsPosition(matrix.MatrixCorrection(new(5, 1))));
        Assert.False(matrix.ContainsPosition(new(8, 0)));
        Assert.False(matrix.ContainsCell(new(5, 1)));
        Assert.True(matrix.TryGetTileInfo(new(-2, 1), out var tile) && tile.Booster == 1);
    }

    [Fact]
    public void Places_are_found_by_their_cell_and_know_whether_they_are_empty()
    {
        using var board = new Board(Rulebook.All, []);
        Assert.True(board.Places[new(0, 0)].IsNull);

        var places = new[] { new Cell(-1, 0), new Cell(2, 3) }
            .Select(cell => board.Factory.CreateCoreTransform(ComponentType.Of<FieldPlaceComponent>(), cell)).ToArray();
        Assert.Equal(places[0], board.Places[new(-1, 0)]);
        Assert.Equal(places[1], board.Places[new(2, 3)]);
        Assert.False(board.Places.Contains(new(0, 0)));

        board.Places.UpdatePlaceInfo(new Cell(2, 3), isEmpty: true);
        Assert.True(board.Places.IsPlaceEmpty(new Cell(2, 3)));
        Assert.False(board.Places.IsPlaceEmpty(new Cell(0, 0)));

        board.World.Destroy(places[0]);
        Assert.False(board.Places.Contains(new(-1, 0)));
    }
}
