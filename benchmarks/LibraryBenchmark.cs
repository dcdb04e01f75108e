/*
 * Generates a JSON document of about 5 MB, loads it six times into a new library, and then times
 * ten million look-ups in the last one. Each load reports elapsed time, processor time, the memory
 * that stays in use and what was allocated on the way. The document is built once beforehand, so
 * that making it enters none of the readings.
 */
using System.Diagnostics;
using System.Text;
using Cloudlift.Game.Library;

namespace Cloudlift.Benchmarks;

/// Loads a design document of 5 MB, about a hundred times the size of two episodes.
/// Wanted: at most 150 ms, at most three times the document's size in memory, no allocation by a look-up.
static class LibraryBenchmark
{
    public static void Run()
    {
        var document = BuildDocument(5_000_000);
        var library = new LibraryImpl();

        for (var run = 1; run <= 6; run++)
        {
            // Replaced before memory is read, so that the collection can free the previous library
            // and its tables don't count in the starting value.
            library = new LibraryImpl();
            var before = GC.GetTotalMemory(forceFullCollection: true);
            var allocated = GC.GetTotalAllocatedBytes(precise: true);
            // Processor time of the whole process, so work on several threads can add up to more
            // than the elapsed time.
            var work = Environment.CpuUsage.TotalTime;
            var clock = Stopwatch.StartNew();
            library.LoadLibrary(document);
            clock.Stop();
            work = Environment.CpuUsage.TotalTime - work;
            allocated = GC.GetTotalAllocatedBytes(precise: true) - allocated;
            // The forced collection clears away what loading only needed for a while. The library
            // is still used after the loop, so its tables survive and are what is counted.
            var kept = GC.GetTotalMemory(forceFullCollection: true) - before;
            Console.WriteLine($"load {run}: {clock.Elapsed.TotalMilliseconds,6:0.0} ms ({work.TotalMilliseconds,5:0.0} ms of processor time) for {Megabytes(document.Length)}, "
                + $"keeps {Megabytes(kept)} ({(double)kept / document.Length:0.0}x), allocates {Megabytes(allocated)} on the way");
        }

        const int Rounds = 10_000_000;
        long found = 0;
        var bytes = GC.GetAllocatedBytesForCurrentThread();
        var watch = Stopwatch.StartNew();
        // The mask runs through 1,024 ids, 100 to 1123, so the document must be large enough to
        // contain them. An entry that is missing adds 0, and one whose order is 1 adds 1, which
        // makes the sum a count of finds.
        for (var i = 0; i < Rounds; i++)
            found += library.MapItems[100 + (i & 1023), 1]?.Order ?? 0;
        watch.Stop();
        Console.WriteLine($"look-up of a map item's state: {watch.Elapsed.TotalNanoseconds / Rounds:0} ns, "
            + $"{GC.GetAllocatedBytesForCurrentThread() - bytes} bytes allocated by {found} finds");
    }

    static string Megabytes(long bytes) => $"{bytes / 1e6:0.0} MB";

    /// Records like those of the real tables, in about their proportions.
    static byte[] BuildDocument(int size)
    {
        var tables = new Dictionary<string, StringBuilder>();
        void Add(string table, string record)
        {
            if (!tables.TryGetValue(table, out var text))
                tables[table] = text = new();
            // A comma goes before each record but a table's first, so that the text fits between
            // brackets as a JSON array.
            text.Append(text.Length > 0 ? "," : "").Append(record);
        }

        // The size is checked once per id, so the document ends up larger by at most one id's
        // records, plus the table names and brackets. Characters equal bytes here because the
        // records are plain ASCII.
        for (var id = 100; tables.Values.Sum(text => text.Length) < size; id++)
        {
            Add("item", $$"""{"id":{{id}},"asset":"material_{{id}}","chapter":{{id % 40}}}""");
            Add("mapItem", $$"""{"id":{{id}},"chapter":{{id % 40}},"_comment":"a thing on the map","hints":"HINT_{{id}}"}""");
            for (var state = 0; state < 3; state++)
                Add("mapItemStates", $$$"""{"itemId":{{{id}}},"order":{{{state}}},"visualOrder":{{{state}}},"cost":{"energy":{{{state + 1}}}},"reward":[{"weight":1,"reward":{"gold":10,"item":[{"id":{{{id}}},"amount":1}]}},{"weight":3,"reward":{"gold":5}}],"actions":[{"name":"nextState","params":{}}],"isAutoStart":0}""");
            // Three dollar signs make three braces open a value, so the double braces that close
            // nested JSON objects can stand as they are.
            Add("quest", $$$"""{"id":{{{id}}},"prevId":{{{id - 1}}},"chapter":"{{{id % 40}}}","isMain":1,"showInPanel":1,"startRequirement":{}}""");
            Add("task", $$$"""{"id":{{{id}}},"questId":{{{id}}},"order":1,"asset":"task_{{{id}}}","description":"TASK_{{{id}}}","endRequirement":{"mapItem":{"id":{{{id}}},"state":2}},"startAction":[{"name":"talkDialog","params":{"dialogId":{{{id}}}}}],"endAction":[]}""");
            // Ten ids are set aside per dialog, of which four are used: 100 gives 1000 to 1003,
            // and 101 starts at 1010.
            for (var order = 0; order < 4; order++)
                Add("dialogPhrase", $$"""{"id":{{id * 10 + order}},"dialogId":{{id}},"order":{{order}},"npcId":{{order % 2}},"npcEmotion":"smile","phrase":"DIALOG_{{id}}_{{order}}","phraseType":0,"emotion1":"smile","emotion2":"none","position1":"Mara","position2":"Osric"}""");
            Add("mission", $$$"""{"id":{{{id}}},"asset":"level_{{{id}}}","reward":{"gold":50,"energy":1},"bonus":{},"difficulty":0}""");
        }
        return Encoding.UTF8.GetBytes("{" + string.Join(",", tables.Select(table => $"\"{table.Key}\":[{table.Value}]")) + "}");
    }
}
