using System.Text.Json.Nodes;
using Cloudlift.Game.Library;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests;

/// What a test does with transactions, and what it sees of them.
static class Playing
{
    public static T Start<T>(this TestPlayer player, T transaction) where T : BaseTransaction
    {
        player.Get<ITransactionController>().StartTransaction(transaction);
        return transaction;
    }

    /// Runs one action as the design tables give it, on its own.
    public static void Act(this TestPlayer player, string name, string parameters = "{}", object? context = null, MapItemType type = MapItemType.QuestItem) =>
        player.Get<IExternalCmdController>().CreateTransactions(Actions($$"""[{"name": "{{name}}", "params": {{parameters}}}]"""), context, type, silence: false);

    public static StateAction[] Actions(string json) => ActionReader.ReadActions(Json.Parse(json));

    /// What the map would play now, which is then over.
    public static List<ActionDataBase> Watch(this TestPlayer player)
    {
        var (queue, seen) = (player.Get<IActionContainer>(), new List<ActionDataBase>());
        while (queue.HasData)
        {
            seen.Add(queue.GetActionData()!);
            queue.OnPlayed(seen[^1]);
        }
        return seen;
    }

    public static VisualActionType[] WatchKinds(this TestPlayer player) => [.. player.Watch().Select(action => action.Type)];

    /// The commands that wait for the server.
    public static JsonObject[] Journal(this TestPlayer player) =>
        [.. JsonNode.Parse(player.Get<ICommandStorage>().ReadBatch().BatchEncoded)!["calls"]!.AsArray().Select(call => call!.AsObject())];

    public static string JournalNames(this TestPlayer player) => string.Join(" ", player.Journal().Select(command => command["name"]));

    public static string StateHash(this TestPlayer player) => InventoryHash.CalculateHash(player.Purse.Inventory.Each, player.Info.Mission.MissionId);

    public static void Give(this TestPlayer player, int item, int amount) => player.Purse.ApplyReward(Reward.CreateWithItem(item, amount));
}

/// A transaction of the test's own making.
sealed class Probe(Action<Probe> body) : BaseTransaction
{
    public bool Valid = true;
    public string? Command;

    public void Show(ActionDataBase action) => AddVisualAction(action);

    protected override bool IsValid() => Valid;
    protected override void ClassSpecificExecute() => body(this);
    protected override ICommand? CreateCommand(string hash) => Command == null ? null : new CraftCommand(hash);
}
