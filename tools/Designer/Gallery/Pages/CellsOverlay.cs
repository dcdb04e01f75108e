/*
 * Lays a picture of the map's cells over an island, built once when the component is created, so
 * it is a snapshot: clouds opened or things changed later do not alter it. Created reads tiles,
 * clouds, scenery and things, and gathers the cell fills into one half transparent mesh and the
 * outlines into another, with a text object for each tile. ShowMistakes then runs the content
 * check and keeps what concerns this island's file. Fill and Outline both take their corners from
 * CornersOf, whose numbering they rely on.
 */
using System.Numerics;
using Cloudlift.Checks;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;

namespace Cloudlift.Gallery.Pages;

/// What the map's rules see: green where one can walk, white where one could, red under a thing, yellow under scenery, blue where two
/// things share a cell, magenta where one hangs over nothing. Each cell has its numbers and the letter of its clouds, each thing a line
/// around its cells. What the check of this island finds has a number at its place, and stands in the corner.
sealed class CellsOverlay(GameLevelSettings island) : Component
{
    const float LineWidth = 0.035f;
    /// <summary>
    /// Taken and Scenery serve a second time in ShowMistakes: red there is a mistake, yellow a
    /// note.
    /// </summary>
    static readonly Color Walked = Color.Parse("#40d060"), Taken = Color.Parse("#ff5040"), Scenery = Color.Parse("#fff500"), Crossing = Color.Parse("#0000ff"), OutBounds = Color.Parse("#ff00ff");

    [Inject] readonly ExplorationFieldController field = null!;
    [Inject] readonly OpenTilesController openTiles = null!;
    [Inject] readonly CloudTilemapController clouds = null!;
    [Inject] readonly ObjectsController things = null!;
    [Inject] readonly AssetStore assets = null!;
    [Inject] readonly ILibrary library = null!;

    protected override void Created()
    {
        // Turns the regions round into a lookup from cell to region id. ToDictionary throws on a
        // repeated key, so a cell may belong to one region only.
        var regions = clouds.Regions.SelectMany(region => region.Cells.Select(cell => (cell, region.Id))).ToDictionary();
        var footprints = things.Each().Select(thing => ExplorationFieldController.GetCellsByTileSize(thing.TileSize)).ToArray();
        var plain = new Mesh();
        foreach (var tile in field.Tiles)
        {
            // The order of the tests decides: a cell with two things is blue even if it is locked,
            // and only a cell that is not locked is asked whether it is open.
            Fill(plain, tile.Cell, tile.ObjectTiles.Count > 1 ? Crossing : tile.TileState == MapTileState.Locked ? Taken : openTiles.TileIsOpen(tile.Cell) ? Walked : Color.White);
            Object.Add(Text($"{tile.Cell.X},{tile.Cell.Y} {regions.GetValueOrDefault(tile.Cell, ' ')}", tile.Cell));
        }
        // Cells with a tile already have their colour, so only those without one are filled here.
        // Distinct keeps overlapping scenery from filling a cell twice.
        foreach (var cell in island.Decor.SelectMany(place => HexTileSizeHelper.GetCellsPositions(place.At, place.Tiles)).Distinct().Where(cell => field.GetTileByCell(cell) is null))
            Fill(plain, cell, Scenery);
        foreach (var cell in footprints.SelectMany(cells => cells).Distinct().Where(cell => field.GetTileByCell(cell) is null))
            Fill(plain, cell, OutBounds);
        Object.Add(new SceneObject("Plain", new MeshRenderer(plain) { SortingOrder = 60, Opacity = 0.5f }));

        var lines = new Mesh();
        foreach (var cells in footprints)
            Outline(lines, cells);
        Object.Add(new SceneObject("Lines", new MeshRenderer(lines) { SortingOrder = 60 }));
        ShowMistakes();
    }

    void ShowMistakes()
    {
        var file = $"map/{island.Name}.json";
        var found = GameLevelCheck.Run(assets.Content, library).Where(mistake => mistake.File == file).ToArray();
        // The number is the place in the whole list, so it agrees with the corner. A mistake
        // without a cell is skipped here but keeps its number: if the second has none, the map
        // shows (1) and (3).
        for (var i = 0; i < found.Length; i++)
            if (found[i].At is { } cell)
                Object.Add(Text($"({i + 1})", cell, 72, found[i].IsNote ? Scenery : Taken));
        // The corner has room for the first twelve; later ones still have their number on the map.
        if (found.Length > 0)
            Object.Add(new SceneObject("Found", new Canvas { SortingOrder = Layers.Tutorial, TakesPointer = false },
                Widgets.Column([.. found.Take(12).Select((mistake, i) => Widgets.Value($"({i + 1}) line {mistake.Line}: {mistake.Reason}", 24, mistake.IsNote ? Scenery : Taken, Color.Parse("#202020")))])
                    .Corner(Anchors.TopLeft, 20)));
    }

    /// <summary>
    /// The scale turns interface units into world units: size 24 becomes about 0.22 and the area of
    /// 200 by 80 becomes 1.8 by 0.72.
    /// </summary>
    static SceneObject Text(string text, MapCell cell, float size = 24, Color? colour = null) =>
        new("Text", new Area(200, 80), new Canvas { Space = CanvasSpace.World, SortingOrder = 61 }, Widgets.Value(text, size, colour))
            { Position = new(ExplorationTilePosition.CellCenterToWorld(cell), 0), Scale = new(0.009f) };

    static void Fill(Mesh mesh, MapCell cell, Color colour)
    {
        var middle = ExplorationTilePosition.CellCenterToWorld(cell);
        // Seven points for each cell: the middle at first, the corners at first + 1 to first + 6.
        // Corners stop at 94% of the way, which leaves a gap between neighbours.
        var (corners, first) = (CornersOf(cell), mesh.Add(new(middle, default, colour)));
        foreach (var corner in corners)
            mesh.Add(new(Vector2.Lerp(middle, corner, 0.94f), default, colour));
        // The remainder closes the ring: for i = 5 the triangle is first, first + 6, first + 1.
        for (var i = 0; i < 6; i++)
            mesh.AddTriangle(first, first + 1 + i, first + 1 + (i + 1) % 6);
    }

    /// Around all cells of a thing together.
    static void Outline(Mesh mesh, List<MapCell> cells)
    {
        foreach (var cell in cells)
        {
            var (corners, around) = (CornersOf(cell), Vector2IntHelper.GetAdjacentXY(cell));
            // Side i runs from corner i to the next and faces neighbour i. If that neighbour
            // belongs to the thing too, the side is an inner one and gets no line.
            for (var i = 0; i < 6; i++)
                if (!cells.Contains(around[i]))
                {
                    var (from, to) = (corners[i], corners[(i + 1) % 6]);
                    // The side turned by a quarter and cut to half the line's width. A side from
                    // (0, 0) to (1, 0) gives (0, 0.0175), so the line lies evenly on both sides of
                    // the border.
                    var aside = Vector2.Normalize(new(from.Y - to.Y, to.X - from.X)) * LineWidth / 2;
                    var first = mesh.Add(new(from - aside, default));
                    mesh.Add(new(from + aside, default));
                    mesh.Add(new(to + aside, default));
                    mesh.Add(new(to - aside, default));
                    mesh.AddTriangle(first, first + 1, first + 2);
                    mesh.AddTriangle(first, first + 2, first + 3);
                }
        }
    }

    /// Each lies in the middle of three cells. The neighbour with the same number has this corner and the next.
    static Vector2[] CornersOf(MapCell cell)
    {
        var (middle, around) = (ExplorationTilePosition.CellCenterToWorld(cell), Vector2IntHelper.GetAdjacentXY(cell));
        // Corner i is the mean of three centres: this cell, neighbour i - 1 and neighbour i.
        // Adding 5 instead of taking 1 away keeps the index from going below zero, so corner 0
        // uses neighbours 5 and 0. The neighbours have to come in order around the cell.
        return [.. Enumerable.Range(0, 6).Select(i => (middle + ExplorationTilePosition.CellCenterToWorld(around[(i + 5) % 6]) + ExplorationTilePosition.CellCenterToWorld(around[i])) / 3)];
    }
}
