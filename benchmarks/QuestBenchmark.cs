/*
 * Times what a change of the inventory costs while quests are running. A generated design offers
 * 30 quests over 400 map items, and the items are brought to the state the quests ask for before
 * the quest controller starts. The tasks are built so that they stay open, so each repetition
 * finds the same quests to look at.
 */
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Benchmarks;

/// Looking at three quests of three tasks each whenever the inventory changes, with 400 quest items on the map.
static class QuestBenchmark
{
    const int MapItems = 400;

    public static void Run() => BenchmarkPlayer.Run(Design(), process =>
    {
        var items = process.Get<IAllMapObjectsInternal>().GetMapObjectInternal(MapItemType.QuestItem)!;
        for (var i = 1; i <= MapItems; i++)
        {
            items.CheckIn(new(i, 1), (uint)i);
            // One step takes the item from state 0 to 1, which is the start requirement of quests
            // 1 to 30.
            items.NextState(new(i, 1));
        }
        var quests = process.Get<IQuestController>();
        quests.Init();
        Measure.Expect(quests.ActiveQuests.Count == 3, "three quests should run");

        Measure.Run("Look at the quests, nothing has changed", quests.OnInventoryChange);
        var purse = process.Get<IPayableMutable>();
        var wood = Reward.CreateWithItem(31, 1);
        // With the warm-up this gives 1,030 pieces, far below the 1,000,000 a task wants, so no
        // task ends on the way.
        Measure.Run("Get one piece of wood, which three tasks ask for", () => purse.ApplyReward(wood));
    });

    static string Design()
    {
        string Each(int count, Func<int, string> record) => string.Join(",", Enumerable.Range(1, count).Select(record));
        // Single braces belong to the JSON and double ones are filled in. Task numbers are put
        // together as text: quest 12 gets 121, 122 and 123. The map item a task waits for is
        // counted from the end, 399 for quest 1 and 370 for quest 30, and it wants state 2 while
        // the items stand at 1.
        return $$"""
            {
                "rule": { "hearts": { "capacity": 5, "timeCost": 1800 } },
                "episode": [{ "id": 1 }], "gameLevels": [{ "id": 1, "chapterId": 1, "isMain": 1 }],
                "mapItem": [{{Each(MapItems, id => $$"""{ "id": {{id}} }""")}}],
                "mapItemStates": [{{Each(MapItems, id => $$"""{ "itemId": {{id}}, "order": 0 }, { "itemId": {{id}}, "order": 1, "cost": { "gold": 9 } }""")}}],
                "quest": [{{Each(30, id => $$"""{ "id": {{id}}, "chapter": 1, "startRequirement": { "mapItem": { "id": {{id}}, "state": 1 } } }""")}}],
                "task": [{{Each(30, id => $$"""
                    { "id": {{id}}1, "questId": {{id}}, "endRequirement": { "item": { "id": 31, "amount": 1000000 } } },
                    { "id": {{id}}2, "questId": {{id}}, "endRequirement": { "mapItem": { "id": {{MapItems - id}}, "state": 2 } } },
                    { "id": {{id}}3, "questId": {{id}}, "endRequirement": { "isDeleted": { "id": {{MapItems - id}}, "value": true } } }
                    """)}}]
            }
            """;
    }
}
