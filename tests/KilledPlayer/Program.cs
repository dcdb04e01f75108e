using System.Globalization;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;
using Cloudlift.KilledPlayer;

// Plays as fast as it can until it is killed, and always changes several tables and the outbox together:
//     KilledPlayer DATA-FOLDER
// In a sound save every item's amount is the number of the last command, and so is the counter.
// With a second argument, a seed for chance, it plays the game itself (RandomPlayer); with a server's address it takes
// what that sends (RestoringPlayer).
Log.ConsoleLevel = LogLevel.Error;
if (args.Length > 1 && args[1].StartsWith("http", StringComparison.Ordinal))
{
    RestoringPlayer.Play(new Folder(args[0]), args[1]);
    return;
}
if (args.Length > 1)
{
    RandomPlayer.Play(new Folder(args[0]), int.Parse(args[1], CultureInfo.InvariantCulture));
    return;
}
var storage = new Storage(new Folder(args[0]), new Folder(AppContext.BaseDirectory));
var items = new InventoryStorage(storage);
var numbers = new IntegerValuesStorage(storage);
var mapItems = new QuestItemStorage(storage);
items.Fill();
numbers.Fill(IntegerType.cnt);
mapItems.Fill();
var outbox = new ServerCommandsStorage(storage);

numbers.number.TryGetValue(IntegerType.cnt, out var count);
var announced = false;
while (true)
{
    // Every other time a longer scene, whose transactions count only together.
    var last = count + (count % 2 == 0 ? 1 : 6);
    storage.StartTransaction(TransactionSource.ActionContainer);
    items.items[0] = (int)last;
    while (count < last)
    {
        storage.StartTransaction(TransactionSource.Transaction);
        count++;
        for (var item = 1; item < 40; item++)
            items.items[item] = (int)count;
        mapItems.items[new((int)count, 1)] = new(new((int)count, 1), 1);
        mapItems.items.Remove(new((int)count - 20, 1));
        numbers.number[IntegerType.cnt] = count;
        outbox.Add($"command {count}");
        storage.CloseTransaction(TransactionSource.Transaction);
        storage.Save();
    }
    storage.CloseTransaction(TransactionSource.ActionContainer);
    if (!announced)
        Console.WriteLine("playing");
    announced = true;

    var (sent, id) = outbox.GetCommands(50);
    if (sent.Count == 50)
        outbox.Delete(id);
}
