/*
 * Measures a transaction that touches several systems at once, by using up a chain of things, each
 * tied to a quest of its own. The generated design links thing, task and quest by the same number,
 * and each quest names the one before it. So the things have to be used in ascending order, and
 * each only once. A transaction without such effects is timed last for comparison.
 */
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Benchmarks;

/// Using one thing of the map after the other: each costs energy, gives gold, completes a quest and starts the next one.
static class TransactionBenchmark
{
    const int Things = 400;

    public static void Run() => BenchmarkPlayer.Run(Design(), process =>
    {
        var things = process.Get<IAllMapObjectsInternal>().GetMapObjectInternal(MapItemType.QuestItem)!;
        for (var i = 1; i <= Things; i++)
            things.CheckIn(new(i, 1), (uint)i);
        // One energy for each thing, as each use costs 1.
        process.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItem(Reward.EnergyId, Things));
        var quests = process.Get<IQuestController>();
        quests.Init();
        // Saves the preparation outside the measured steps.
        process.Get<Storage>().Save();

        var (transactions, thing) = (process.Get<ITransactionController>(), 0);
        // The number is raised before use, so the first thing is 1. With 30 warm-up rounds and 360
        // timed ones, 390 of the 400 things are used, and thing stays at 390 for the check below.
        Measure.Run("Use a thing, which ends one quest and starts another",
            () => transactions.StartTransaction(UseItemTransaction.Create(++thing, MapItemType.QuestItem)), times: Things - 40);
        Measure.Expect(quests.IsQuestComplete(thing), "the last thing used should have completed its quest");
        Measure.Run("A transaction that changes nothing", () => transactions.StartVisualTransaction(new StopMusicActionData()));
    });

    static string Design()
    {
        string Each(Func<int, string> record) => string.Join(",", Enumerable.Range(1, Things).Select(record));
        // Using thing 7 takes 1 energy, gives 9 gold and moves it from state 0 to 1. That is what
        // task 7 waits for, so quest 7 ends, and quest 8 names it as its predecessor. Quest 1 gets
        // 0, which no quest has as its number.
        return $$"""
            {
                "rule": { "hearts": { "capacity": 5, "timeCost": 1800 } },
                "episode": [{ "id": 1 }], "gameLevels": [{ "id": 1, "chapterId": 1, "isMain": 1 }],
                "mapItem": [{{Each(id => $$"""{ "id": {{id}} }""")}}],
                "mapItemStates": [{{Each(id => $$"""
                    { "itemId": {{id}}, "order": 0, "cost": { "energy": 1 }, "reward": [{ "weight": 1, "reward": { "gold": 9 } }], "actions": [{ "name": "nextState" }] },
                    { "itemId": {{id}}, "order": 1 }
                    """)}}],
                "quest": [{{Each(id => $$"""{ "id": {{id}}, "chapter": 1, "prevId": {{id - 1}}, "isMain": 1, "showInPanel": 1 }""")}}],
                "task": [{{Each(id => $$"""
                    { "id": {{id}}, "questId": {{id}}, "endRequirement": { "mapItem": { "id": {{id}}, "state": 1 } },
                        "startAction": [{ "name": "hint", "params": { "dialogId": 1 } }], "endAction": [{ "name": "talkDialog", "params": { "dialogId": 1 } }] }
                    """)}}]
            }
            """;
    }
}
