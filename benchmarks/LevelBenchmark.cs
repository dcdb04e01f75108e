/*
 * Times the way from a level's text to a standing board in three separate steps: reading the
 * document, making an empty board, and putting the level on it with three updates. Level generates
 * the text, which the benchmark of the board's views loads as well, so a change to it shifts both
 * results.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Benchmarks;

/// From the text of a level to a board that stands: 9 x 9 places, 81 colours, 60 obstacles.
/// Wanted: at most 10 ms after the first one. "board-views" measures it with its pictures.
static class LevelBenchmark
{
    public static void Run()
    {
        var tuning = TuningFile.Read(Folder.Content());
        var text = Level();
        LevelXml level = null!;
        Measure.Run("Read a level document", () => level = LevelReader.Read(text, "benchmark"), times: 300);
        Board board = null!;
        Measure.Run("Make a board", () => board = new Board(Rulebook.All, tuning), times: 300);
        Measure.Run("Put the level on it, with its first three frames", () =>
        {
            LevelBuilder.InitLevel(board, level);
            // The before step supplies a new board and a newly read level, so that no run builds
            // on a board already filled, and neither is part of the measured action.
            for (var frame = 0; frame < 3; frame++)
                board.Update(1 / 60f);
        }, times: 300, before: () => (board, level) = (new Board(Rulebook.All, tuning), LevelReader.Read(text, "benchmark")));
        Measure.Expect(board.World.Query<FieldItemComponent>().ToArray().Length >= 81, "the board is empty");
    }

    internal static string Level()
    {
        string[] obstacles = ["Box", "Ice", "Rope", "Sand", "Mist"];
        // Row by row: index 13 is column 4 of row 1. The first 60, which get obstacles, are rows 0
        // to 5 and six places of row 6. Index 7 gets "Rope" with layer 1.
        var cells = Enumerable.Range(0, 81).Select(i => (X: i % 9, Y: i / 9)).ToArray();
        return $"""
            <LevelXml LevelMoves="20"><TileMapInfo SizeX="1" SizeY="1"/>
              <LevelTiles>{string.Concat(cells.Select(c => $"""<TileInfoScheme Pos2IntX="{c.X}" Pos2IntY="{c.Y}"/>"""))}</LevelTiles>
              <LevelCommonEmitters>{string.Concat(Enumerable.Range(1, 6).Select(i => $"""<EmitterItemScheme ItemType="{(VisualTags)i}" Amount="100"/>"""))}</LevelCommonEmitters>
              <LevelEmitters>{string.Concat(Enumerable.Range(0, 9).Select(x => $"""<EmitterScheme PosX="{x}" PosY="9"/>"""))}</LevelEmitters>
              <LevelFieldItems>
                {string.Concat(cells.Select(c => $"""<FieldComponentScheme ItemType="RandomColorItem" PosX="{c.X}" PosY="{c.Y}"/>"""))}
                {string.Concat(cells.Take(60).Select((c, i) => $"""<FieldComponentScheme ItemType="{obstacles[i % 5]}" PosX="{c.X}" PosY="{c.Y}" Layer="{i % 3}"/>"""))}
              </LevelFieldItems>
            </LevelXml>
            """;
    }
}
