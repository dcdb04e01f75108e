/*
 * Runs the benchmarks named on the command line, one after the other in the order given. The names
 * are checked before the first one starts, so a mistyped name prints the usage and returns 1
 * without measuring anything.
 */
using Cloudlift.Benchmarks;
using Cloudlift.Engine.Diagnostics;

// One file a benchmark: add it here under its name.
var benchmarks = new Dictionary<string, Action>
{
    ["level"] = LevelBenchmark.Run,
    ["board-frame"] = BoardFrame.Run,
    ["board-play"] = BoardPlay.Run,
    ["double-rainbow"] = DoubleRainbow.Run,
    ["board-views"] = BoardViewsBenchmark.Run,
    ["board-effects"] = BoardEffectsBenchmark.Run,
    ["map"] = MapBenchmark.Run,
    ["puzzles"] = PuzzleBenchmark.Run,
    ["session"] = SessionBenchmark.Run,
    ["library"] = LibraryBenchmark.Run,
    ["drawing"] = DrawingBenchmark.Run,
    ["storage"] = StorageBenchmark.Run,
    ["quests"] = QuestBenchmark.Run,
    ["transactions"] = TransactionBenchmark.Run,
    ["translation"] = TranslationBenchmark.Run,
    ["start"] = StartBenchmark.Run,
    ["rewards"] = RewardsBenchmark.Run,
    ["scenes"] = SceneBenchmark.Run,
    ["windows"] = WindowsBenchmark.Run,
};

// All is true for an empty list, so having no arguments needs its own test.
if (args.Length == 0 || !args.All(benchmarks.ContainsKey))
{
    Console.WriteLine($"dotnet run -c Release --project benchmarks -- NAME...   with {string.Join(", ", benchmarks.Keys)}");
    return 1;
}
// Keeps messages below a warning from mixing with the printed results.
Log.ConsoleLevel = LogLevel.Warning;
foreach (var name in args)
    benchmarks[name]();
return 0;
