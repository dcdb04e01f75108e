using System.Diagnostics;
using System.Text;
using Cloudlift.Game;

namespace Cloudlift.Benchmarks;

/// Reads a translation of 500 KB. Wanted: under 10 ms, allocating little more than the texts it keeps.
static class TranslationBenchmark
{
    public static void Run()
    {
        var text = BuildTranslation(500_000);
        var table = new Dictionary<string, string>();

        var start = Stopwatch.GetTimestamp();
        LocalizationReader.Parse(text, table);
        Console.WriteLine($"first reading, as at the start of the game: {Stopwatch.GetElapsedTime(start).TotalMilliseconds:0.0} ms for {table.Count:N0} texts");

        // A text takes 22 bytes besides its letters, rounded up to whole words.
        var kept = table.Sum(e => (22 + 2 * e.Key.Length + 7) / 8 * 8 + (22 + 2 * e.Value.Length + 7) / 8 * 8);
        Measure.Run($"translation of 500 KB (keeps {kept:N0} bytes of text)", () => LocalizationReader.Parse(text, table), 200);
        Measure.Run("  into a new table", () => LocalizationReader.Parse(text, []), 200);
    }

    static string BuildTranslation(int size)
    {
        var text = new StringBuilder();
        for (var i = 0; text.Length < size; i++)
            text.Append(i % 4 == 0
                ? $"MAPITEM_TITLE_{i},Мельница у ручья\n"
                : $"DIALOG_{i}_{i % 7},\"Come along, the bridge is open again!\nThe owl said \"\"hurry\"\", so let's see what lies behind it.\"\n");
        return text.ToString();
    }
}
