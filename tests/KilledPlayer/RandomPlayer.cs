using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Startup;
using Cloudlift.Game.Transactions;

namespace Cloudlift.KilledPlayer;

/// Does whatever the game allows, one transaction after the other, until it is killed.
public static class RandomPlayer
{
    public const int Wood = 31;
    public const int Things = 30; // on the map; the last ones play a scene when they are used
    public const int ThingsWithScenes = 5;
    public const int LastState = 3;

    /// The first quest asks for it, and then puts the things with scenes back into their first state.
    public const int WoodOfQuest = 9;

    /// Small and without chance, so that what every command means can be told.
    public const string Design = """
        {
            "rule": {"hearts": {"capacity": 5, "timeCost": 1800}, "newUserReward": {"hearts": 5, "gold": 100}},
            "episode": [{"id": 1, "artifactCost": {"gold": 3}, "artifactReward": {"gold": 200}}], "gameLevels": [{"id": 1, "chapterId": 1, "isMain": 1}],
            "mission": [{"id": 1, "asset": "1", "reward": {"gold": 20}, "bonus": {"gold": 5}}],
            "purchase": [{"purchaseId": 1, "cost": {"gold": 15}, "reward": {"item": [{"id": 31, "amount": 4}]}}],
            "collections": [{"id": 1001, "episodeId": 1, "type": "artifact", "count": 40}],
            "mapItem": [{"id": 101}, {"id": 102}],
            "mapItemStates": [
                {"itemId": 101, "order": 0, "cost": {"energy": 1}, "reward": [{"weight": 1, "reward": {"gold": 7}}], "actions": [{"name": "nextState"}]},
                {"itemId": 101, "order": 1, "cost": {"energy": 1}, "reward": [{"weight": 1, "reward": {"gold": 7}}], "actions": [{"name": "nextState"}]},
                {"itemId": 101, "order": 2, "cost": {"energy": 1}, "reward": [{"weight": 1, "reward": {"gold": 7}}], "actions": [{"name": "nextState"}]},
                {"itemId": 101, "order": 3},
                {"itemId": 102, "order": 0, "cost": {"energy": 1}, "reward": [{"weight": 1, "reward": {"gold": 7}}],
                    "actions": [{"name": "nextState"}, {"name": "actionsContainer", "params": {"libId": 1}}]},
                {"itemId": 102, "order": 1, "cost": {"energy": 1}, "reward": [{"weight": 1, "reward": {"gold": 7}}], "actions": [{"name": "nextState"}]},
                {"itemId": 102, "order": 2, "cost": {"energy": 1}, "reward": [{"weight": 1, "reward": {"gold": 7}}], "actions": [{"name": "nextState"}]},
                {"itemId": 102, "order": 3}],
            "actionsContainer": [{"id": 1, "actions": [{"name": "musicStop"}]}],
            "quest": [{"id": 1, "chapter": 1}, {"id": 2, "chapter": 1, "prevId": 1}],
            "task": [
                {"id": 10, "questId": 1, "endRequirement": {"item": {"id": 31, "amount": 9}}, "endAction": [{"name": "setState", "params": {"libId": 102, "state": 0}}]},
                {"id": 20, "questId": 2, "endRequirement": {"item": {"id": 31, "amount": 99}}}]
        }
        """;

    /// What crafting takes and makes.
    public static readonly CraftInfo Recipe = new(1, 0, Reward.CreateWithItem(Wood, 3), Reward.CreateWithItem(Reward.GoldId, 20));

    public static void Play(Folder data, int seed)
    {
        var storage = new Storage(data, new Folder(AppContext.BaseDirectory));
        var process = new Container();
        process.Bind(storage);
        process.Bind(new Preferences());
        LibraryInstaller.Install(process, data);
        ModelInstaller.Install(process);
        process.Get<ILibraryController>().LoadLibrary(Design);
        var things = process.Get<IAllMapObjectsInternal>().GetMapObjectInternal(MapItemType.QuestItem)!;
        for (var i = 1; i <= Things; i++)
            things.CheckIn(new(i, 1), i <= Things - ThingsWithScenes ? 101u : 102u);
        process.Get<IQuestController>().Init();

        var (transactions, queue, random) = (process.Get<ITransactionController>(), process.Get<IActionContainer>(), new Random(seed));
        if (storage.GetStoredLong(IntegerType.cnt) == 0)
            transactions.StartTransaction(new UserRegisterTransaction());
        var (scenes, begun, announced) = (new Queue<int>(), storage.GetStoredLong(IntegerType.cnt), false);
        while (true)
        {
            try
            {
                transactions.StartTransaction(Choose(process, random));
            }
            catch (NotSupportedException)
            {
                // As planned.
            }
            while (queue.HasData)
                if (queue.GetActionData() is ActionsContainerActionData scene)
                    scenes.Enqueue(scene.LibId);
            if (scenes.Count > 0 && random.Next(10) == 0)
                transactions.StartTransaction(ActionsContainerTransaction.Create(scenes.Dequeue(), ActionsContainerStatus.Completed));
            storage.Save();
            if (announced || storage.GetStoredLong(IntegerType.cnt) == begun)
                continue;
            // On a slow computer the first steps take longer than most players live.
            Console.WriteLine("playing");
            announced = true;
        }
    }

    static BaseTransaction Choose(Container process, Random random)
    {
        var level = process.Get<IMission>().MissionId;
        return random.Next(10) switch
        {
            0 => M3StartMissionTransaction.Create(level, Reward.CreateWithItem(Wood, 1), []),
            1 => Victory(level, random.Next(4)),
            7 => M3VictoryBonusTransaction.Create(0, 0, bonusStars: random.Next(6), [], isOver: random.Next(2) == 0),
            2 => PurchaseTransaction.Create(1),
            3 => CraftTransaction.Create(Recipe),
            4 => BuyCollectionItemTransaction.Create(1001),
            5 => EpisodeRewardTransaction.Create(1, CollectionItemType.Artifact),
            6 => new Broken(),
            _ => UseItemTransaction.Create(random.Next(Things) + 1, MapItemType.QuestItem),
        };
    }

    static M3FinishMissionTransaction Victory(int level, int stars)
    {
        var victory = M3FinishMissionTransaction.Create(level, 0, isVictory: true, 0, stars, [], "win", []);
        victory.HasBonusToCome = true;
        return victory;
    }

    /// Takes and gives, and then fails.
    sealed class Broken : BaseTransaction
    {
        [Inject] readonly IPayableMutable payable = null!;
        [Inject] readonly ITransactionController transactions = null!;

        protected override bool IsValid() => true;

        protected override void ClassSpecificExecute()
        {
            payable.ApplyReward(Reward.CreateWithItem(Wood, 50));
            transactions.StartTransaction(CraftTransaction.Create(Recipe));
            throw new NotSupportedException();
        }
    }
}
