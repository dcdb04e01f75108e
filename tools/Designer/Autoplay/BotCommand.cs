/*
 * Plays the level at a path, or each level of a folder, many times with the bot and prints one row
 * or one JSON object per level. Run reads the options and takes the files one after another; only
 * the games of one level run in parallel. Play collects their results and boils them down to a
 * Summary.
 */
using System.Diagnostics;
using System.Text.Json;
using Cloudlift.Designer;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Autoplay;

/// Lets the computer play levels many times, and tells how it went.
static class BotCommand
{
    /// <summary>
    /// The property names become the keys of the JSON output, so renaming one changes what readers
    /// of it get. MovesLeft and the values for the end come from won games only, the length from
    /// all games.
    /// </summary>
    sealed record Summary(string Level, int Games, int Won, int Lost, int Stuck, int Errors, double MeanMovesLeft, double GamesPerSecond, int[] MovesLeft, double MedianLength, double MedianEnd, double LongestEnd);

    public static void Run(string path, Options options)
    {
        var games = options.Number("--games", 100, atLeast: 1);
        var threads = options.Number("--threads", Environment.ProcessorCount, atLeast: 1);
        var seed = options.Number("--seed", 1);
        // The arguments go by position and must keep the order of PlayStyle. 0 moves leaves the
        // level its own number.
        var style = new PlayStyle(options.Has("--clever"), options.Has("--boosters"), options.Number("--moves", 0, atLeast: 0), options.Has("--ends"));
        var isJson = options.Has("--json");
        var files = FilesOf(path);

        // The widths here must match those of the row below: Length takes 9, which is 7 for the
        // number and 2 for " s".
        if (!isJson)
            Console.WriteLine($"{"Level",-24}{"Games",7}{"Won",7}{"",6}{"Lost",6}{"Stuck",7}{"Errors",8}{"Moves left",12}{"Length",9}{"Games/s",9}{(style.PlaysEnd ? "    End: median, longest" : "")}");
        foreach (var file in files)
        {
            var level = Play(file, games, threads, seed, style);
            Console.WriteLine(isJson
                ? JsonSerializer.Serialize(level, JsonSerializerOptions.Web)
                : $"{level.Level,-24}{level.Games,7}{level.Won,7}{(double)level.Won / level.Games,6:P0}{level.Lost,6}{level.Stuck,7}{level.Errors,8}{level.MeanMovesLeft,12:0.0}{level.MedianLength,7:0} s{level.GamesPerSecond,9:0.0}{(style.PlaysEnd ? $"{level.MedianEnd,13:0.0} s{level.LongestEnd,7:0.0} s" : "")}");
        }
    }

    static Summary Play(string file, int games, int threads, int seed, PlayStyle style)
    {
        var document = File.ReadAllText(file);
        // A level that can't be played at all says so here, once.
        new LevelGame(LevelReader.Read(document, file), seed).Dispose();

        // Each game writes only the slot of its own number, so the threads need no lock.
        var results = new GameResult[games];
        var watch = Stopwatch.StartNew();
        // A game's seed depends on its number only, so the result is the same on any number of threads.
        Parallel.For(0, games, new ParallelOptions { MaxDegreeOfParallelism = threads }, i => results[i] = Bot.Play(document, file, unchecked(seed * 1_000_003 + i), style));
        var seconds = watch.Elapsed.TotalSeconds;

        // Goes to the error stream, so that standard output holds nothing but rows or JSON. Only
        // five different errors are shown, while the Summary counts all, repeats included.
        foreach (var error in results.SelectMany(result => result.Errors).Distinct().Take(5))
            Console.Error.WriteLine(error);
        var won = results.Where(result => result.Outcome == Outcome.Won).ToArray();
        // Sorted for the median, which is taken at half the length: of 100 games that is index 50,
        // the upper of the middle two. Run asks for at least one game, so there is always an
        // entry.
        var lengths = results.Select(result => Math.Round(result.Seconds)).Order().ToArray();
        // Stays empty when no game was won, and the Summary then gives 0. The values are 0 too
        // when the ends aren't played.
        var ends = won.Select(result => Math.Round(result.EndSeconds, 1)).Order().ToArray();
        return new(Path.GetFileNameWithoutExtension(file), games, won.Length,
            results.Count(result => result.Outcome == Outcome.Lost), results.Count(result => result.Outcome == Outcome.Stuck), results.Sum(result => result.Errors.Count),
            won.Length > 0 ? Math.Round(won.Average(result => result.MovesLeft), 1) : 0, Math.Round(games / seconds, 1),
            [.. won.Select(result => result.MovesLeft).Order()], lengths[lengths.Length / 2], ends.Length > 0 ? ends[ends.Length / 2] : 0, ends.Length > 0 ? ends[^1] : 0);
    }

    /// 2 comes before 10.
    static string[] FilesOf(string path)
    {
        // A single file is taken whatever its extension; a folder gives only the .xml files
        // directly in it.
        if (!Directory.Exists(path))
            return File.Exists(path) ? [path] : throw new UsageException($"There is no level {path}");
        // Shorter names first: 2.xml has 5 characters and 10.xml has 6. Names of equal length go
        // by their characters.
        var files = Directory.GetFiles(path, "*.xml").OrderBy(file => Path.GetFileName(file).Length).ThenBy(file => file, StringComparer.Ordinal).ToArray();
        return files.Length > 0 ? files : throw new UsageException($"There are no levels in {path}");
    }
}
