using System.Globalization;
using System.Text.Json.Nodes;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;
using Cloudlift.Game.Transactions;
using Cloudlift.KilledPlayer;

namespace Cloudlift.Game.Tests;

public sealed class KilledPlayerTests
{
    /// CLOUDLIFT_TRANSACTIONS=2000 for a thorough run.
    static readonly int Transactions = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_TRANSACTIONS") ?? "300", CultureInfo.InvariantCulture);

    [Fact]
    public void Nothing_is_lost_or_paid_twice_however_often_the_game_is_killed()
    {
        using var log = Log.Capture();
        using var save = new SaveFolder(open: false);
        var random = new Random(1);
        for (var (played, runs) = (0, 0); played < Transactions; runs++)
        {
            Assert.True(runs < Transactions, "the players were killed before they could play");
            KilledGame.Run(save, random.Next(150), arguments: random.Next().ToString(CultureInfo.InvariantCulture));
            var now = Check(save);
            Assert.True(now >= played, $"the save fell back from command {played} to {now}");
            played = now;
        }
        Assert.Empty(log.Errors);
    }

    /// Follows the journal as the server does. Every command must find the state that it tells of, and the last one must
    /// lead to what is on the disk.
    static int Check(SaveFolder save)
    {
        using var storage = new Storage(save.Data, SaveFolder.Program);
        var (server, count) = (new Server(), 0);
        foreach (var row in storage.GetAllValues<Command>())
        {
            var command = JsonNode.Parse(row.command!)!;
            Assert.Equal(++count, (int)command["cnt"]!);
            Assert.True(server.StateHash == command["args"]!["hash"]!.ToString(), $"command {count} tells of another state: {row.command}");
            server.Follow(command["name"]!.ToString(), command["args"]!);
        }
        Assert.Equal(count, storage.GetStoredLong(IntegerType.cnt));
        var items = storage.GetAllValues<Saves.Rows.Item>().ToDictionary(item => item.id, item => item.amount);
        var level = storage.GetStoredLong(IntegerType.missionId) is var stored and not 0 ? (int)stored : 1;
        if (count > 0)
            Assert.Equal(server.StateHash, InventoryHash.CalculateHash(items, level));
        return count;
    }

    /// Knows the rules of RandomPlayer's island.
    sealed class Server
    {
        readonly Dictionary<int, int> items = new() { [Reward.GoldId] = 100 };
        readonly Dictionary<int, int> states = [];
        int level = 1;
        bool isQuestDone;

        public string StateHash => InventoryHash.CalculateHash(items, level);

        void Add(int item, int amount)
        {
            items[item] = items.GetValueOrDefault(item) + amount;
            if (isQuestDone || items.GetValueOrDefault(RandomPlayer.Wood) < RandomPlayer.WoodOfQuest)
                return;
            isQuestDone = true;
            for (var thing = RandomPlayer.Things - RandomPlayer.ThingsWithScenes + 1; thing <= RandomPlayer.Things; thing++)
                states.Remove(thing);
        }

        public void Follow(string name, JsonNode args)
        {
            switch (name)
            {
                case "StartMission":
                    Add(RandomPlayer.Wood, -1);
                    break;
                case "FinishMission":
                    Add(Reward.GoldId, 25);
                    Add(Reward.EnergyId, (int)args["bonusStars"]!);
                    level++;
                    break;
                case "Purchase":
                    Add(Reward.GoldId, -15);
                    Add(RandomPlayer.Wood, 4);
                    break;
                case "Craft":
                    Add(RandomPlayer.Wood, -3);
                    Add(Reward.GoldId, 20);
                    break;
                case "BuyCollectionItem":
                    Add(Reward.GoldId, -3);
                    break;
                case "EpisodeCollection":
                    Add(Reward.GoldId, 200);
                    break;
                case "UseItem":
                    Use((int)args["mapObjId"]!);
                    break;
            }
        }

        void Use(int thing)
        {
            if (states.GetValueOrDefault(thing) == RandomPlayer.LastState)
                return;
            states[thing] = states.GetValueOrDefault(thing) + 1;
            Add(Reward.EnergyId, -1);
            Add(Reward.GoldId, 7);
        }
    }
}
