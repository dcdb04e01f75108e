/*
 * Fills a save in a temporary folder, then times loading it, saving it after small changes,
 * running transactions and reading queued commands. The first storage is closed before loading is
 * measured, so what gets loaded is what was written to disk. All later steps share one open
 * storage and one model, and the changes add up. The folder is deleted at the end, even when a
 * step fails.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Game.Saves;

namespace Cloudlift.Benchmarks;

/// The save database with the save of somebody who has played for years.
static class StorageBenchmark
{
    public static void Run()
    {
        var data = new Folder(Directory.CreateTempSubdirectory("cloudlift-benchmark").FullName);
        var program = new Folder(AppContext.BaseDirectory);
        try
        {
            using (var storage = new Storage(data, program))
                Populate(new Model(storage));

            // Opening, reading and closing all belong to the timed step, so no storage stays open
            // between rounds.
            Measure.Run("Load a save of 5,000 rows", () => new Model(new Storage(data, program)).Storage.Dispose(), times: 100);

            // Belongs to the try block, so it is closed before the finally block deletes its
            // folder.
            using var playing = new Storage(data, program);
            var model = new Model(playing);
            Measure.Expect(model.MapItems.items.Count == 2500, "the save is empty");
            Measure.Run("A frame without a change", playing.Save);
            // The change is made in the untimed part, so only the saving is measured.
            Measure.Run("A frame that changed one of 300 items", playing.Save, before: () => model.Items.items[7]++);
            Measure.Run("A frame that changed one of 2,500 map objects", playing.Save, before: () =>
            {
                // The item is put back through the indexer, so the collection sees an assignment
                // and not only a change inside the item.
                var item = model.MapItems.items[new(7, 1)];
                item.State++;
                model.MapItems.items[new(7, 1)] = item;
            });
            Measure.Run("A transaction with its command", () =>
            {
                playing.StartTransaction(TransactionSource.Transaction);
                model.Items.items[7]++;
                model.Outbox.Add(Command);
                playing.CloseTransaction(TransactionSource.Transaction);
            });

            // One transaction around all 100,000 commands, instead of opening and closing one for
            // each. The 1,030 from the measurement above are added to before these.
            playing.StartTransaction(TransactionSource.Transaction);
            for (var i = 0; i < 100_000; i++)
                model.Outbox.Add(Command);
            playing.CloseTransaction(TransactionSource.Transaction);
            Measure.Run("Read the next 50 of 100,000 commands", () => model.Outbox.GetCommands(50));
        }
        finally
        {
            Directory.Delete(data.Root, recursive: true);
        }
    }

    const string Command = """{"name":"useObject","cnt":1234,"clientTs":1766430000,"hash":"9f86d081884c7d65","args":{"id":17,"levelId":3}}""";

    /// <summary>
    /// 300 + 500 + 2,500 + 1,200 + 500 make the 5,000 rows. They are saved together at the end,
    /// while the storage is still open.
    /// </summary>
    static void Populate(Model model)
    {
        for (var i = 0; i < 300; i++)
            model.Items.items[i] = i;
        for (var i = 0; i < 500; i++)
            model.Quests.quests[i] = 2;
        for (var i = 0; i < 2500; i++)
            model.MapItems.items[new(i, 1)] = new(new(i, 1), 5);
        for (var i = 0; i < 1200; i++)
            model.SimpleItems.items[new(i, 1)] = new(new(i, 1), 5);
        for (var i = 0; i < 500; i++)
            model.EntryPoints.items[new(1, $"entry{i}")] = new(new(1, $"entry{i}"));
        model.Storage.Save();
    }

    sealed class Model
    {
        public readonly Storage Storage;
        public readonly InventoryStorage Items;
        public readonly QuestStorage Quests;
        public readonly QuestItemStorage MapItems;
        public readonly SimpleItemStorage SimpleItems;
        public readonly EntryPointStorage EntryPoints;
        public readonly ServerCommandsStorage Outbox;

        /// <summary>
        /// Each store is assigned to its field and then filled, so a new model costs a full load.
        /// The outbox is only created, and its commands are asked for with GetCommands.
        /// </summary>
        public Model(Storage storage)
        {
            Storage = storage;
            (Items = new(storage)).Fill();
            (Quests = new(storage)).Fill();
            (MapItems = new(storage)).Fill();
            (SimpleItems = new(storage)).Fill();
            (EntryPoints = new(storage)).Fill();
            Outbox = new(storage);
        }
    }
}
