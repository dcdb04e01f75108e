using Cloudlift.Autoplay;
using Cloudlift.Checks;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Designer;

/// Looks through all that designers edit for mistakes, and then plays the levels: some show only on the board.
static class CheckCommand
{
    const int PlentyOfMoves = 1000;

    public static int Run()
    {
        var content = Folder.Content();
        var found = ContentCheck.Run(content).ToLookup(mistake => mistake.IsNote);
        var root = content.Resolve("levels");
        // No board can be played without its times and speeds.
        var played = found[false].Any(mistake => mistake.File == TuningFile.Name) ? [] : Directory.GetFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .AsParallel().AsOrdered().SelectMany(file => Try(file, "levels/" + Path.GetRelativePath(root, file).Replace('\\', '/'))).ToArray();
        string[] complaints = [.. found[false].Select(mistake => $"{mistake}"), .. played];
        foreach (var complaint in complaints)
            Console.WriteLine($"content/{complaint}");
        foreach (var note in found[true])
            Console.WriteLine($"content/{note} (the game is built all the same)");
        if (complaints.Length == 0)
        {
            var library = LibrarySources.Read(content);
            foreach (var way in PuzzleCheck.Ways(content, library))
                Console.WriteLine(way);
        }
        Console.WriteLine(complaints.Length == 0 ? "Everything is in order." : $"{complaints.Length} to mend");
        return complaints.Length == 0 ? 0 : 1;
    }

    /// The build leaves mistakes to this program: as long as there are any, pages show the tables that were right last.
    public static void TellOldTables()
    {
        var content = Folder.Content();
        if (Directory.GetFiles(content.Resolve(LibrarySources.FolderName)).Max(File.GetLastWriteTimeUtc) > File.GetLastWriteTimeUtc(content.Resolve(LibrarySources.Joined)))
            Console.Error.WriteLine("The tables of content/library are shown as they were before the last change: something in content has to be mended first. \"check\" names it.");
    }

    static List<string> Try(string file, string name)
    {
        var complaints = new List<string>();
        try
        {
            var level = LevelReader.Read(File.ReadAllText(file), name);
            // What is wrong in the file is told already, and could keep the board busy for ever.
            if (LevelCheck.Check(level).Count > 0)
                return complaints;
            if (DryCells(level) is { Length: > 0 } dry)
            {
                var first = level.LevelTiles.Find(tile => new Cell(tile.Pos2IntX, tile.Pos2IntY) == dry[0])!;
                complaints.Add($"{level.Place(first)}: nothing ever fills {string.Join(", ", dry)}: no emitter leads there");
            }
            if (PlayToTheEnd(level) is { } trouble)
                complaints.Add($"{name}: can't be played to its end: {trouble}");
        }
        // A file that can't be read has its complaint already.
        catch (LevelException) { }
        catch (Exception failure)
        {
            complaints.Add($"{name}: can't be played: {failure.Message}");
        }
        return complaints;
    }

    /// What is still empty when everything has fallen into a board without obstacles.
    static Cell[] DryCells(LevelXml level)
    {
        var bare = level.DeepClone();
        bare.LevelFieldItems.Clear();
        bare.LevelWalls.Clear();
        bare.GiftBoxes.Clear();
        bare.TrayItems.Clear();
        bare.Fresco.Clear();
        bare.FrescoBlocker.Clear();
        bare.FrameScheme.Frames.Clear();
        bare.LevelGoals = [new() { ItemType = VisualTags.Cupid, Count = 99 }];
        // A level without emitters means it.
        if (bare.LevelEmitters.Count == 0)
            return [];
        using var game = new LevelGame(bare, seed: 1);
        game.Rest(0.1f);
        var world = game.Board.World;
        return [.. world.Query<FieldPlaceEmptyComponent, PositionComponent>().ToArray().Select(place => world.Get<PositionComponent>(place).Position)
            .OrderByDescending(cell => cell.Y).ThenBy(cell => cell.X)];
    }

    /// By the moves that the game would hint. Null when the level ends, won or lost; one of several rooms has to be won, with as many
    /// moves as that takes: a goal that is left behind in a room, or can't leave it, shows only so.
    static string? PlayToTheEnd(LevelXml level)
    {
        var hasRooms = level.FrameScheme.Frames.Count > 1;
        level = level.DeepClone();
        if (hasRooms)
            level.LevelMoves = PlentyOfMoves;
        using var log = Log.Capture();
        using var game = new LevelGame(level, seed: 1);
        var hint = game.Board.World.Query<HintCountdownComponent>();
        // A move that doesn't count was none.
        for (var (moves, since) = (-1, 0f); !game.IsOver; game.Step())
        {
            if (game.Board.Mission.MovesCount != moves)
                (moves, since) = (game.Board.Mission.MovesCount, game.Time);
            if (game.Time - since > LevelGame.Patience)
                return game.Adapter.CanMakeTurn ? "the board rests, and there is no move that counts" : "the board never comes to rest";
            if (!hint.IsEmpty && game.Adapter.CanMakeTurn)
                game.Adapter.MakeHintedMove();
        }
        if (hasRooms && game.State == "lost")
            return $"room {1 + game.Board.World.Single<ActiveFrameComponent>().Id} can't be won: {PlentyOfMoves - game.Board.Mission.MovesCount} moves weren't enough";
        return log.Errors.FirstOrDefault()?.ToString();
    }
}
