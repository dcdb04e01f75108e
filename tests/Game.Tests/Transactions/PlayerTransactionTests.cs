using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Tests.TestPlayer;

namespace Cloudlift.Game.Tests;

/// Levels, shops, collections, journeys and lessons.
public sealed class PlayerTransactionTests : IDisposable
{
    const int Feather = 1001, Key = 1002, Poem = 1003;

    readonly TestPlayer player = new("""
        {
            "rule": {"hearts": {"capacity": 5, "timeCost": 1800}, "newUserReward": {"hearts": 5, "gold": 100}},
            "mission": [{"id": 1, "asset": "1", "reward": {"gold": 30}, "bonus": {"gold": 20}}],
            "purchase": [{"purchaseId": 23, "cost": {"gold": 90}, "reward": {"hearts": 5}}],
            "episode": [{"id": 1, "order": 1, "artifactCost": {"gold": 10}, "scrollCost": {"gold": 1}, "artifactReward": {"gold": 500}}, {"id": 2, "order": 2}, {"id": 3, "order": 3}],
            "collections": [
                {"id": 1001, "episodeId": 1, "type": "artifact", "count": 3}, {"id": 1002, "episodeId": 1, "type": "artifact", "count": 1},
                {"id": 1003, "episodeId": 1, "type": "scroll", "count": 1}],
            "tutorial": [{"id": 4, "asset": "walk"}],
            "eventTypes": [{"id": 1, "collectableType": "Wins", "progressRules": "Winstrike"}, {"id": 2, "collectableType": "Wins", "progressRules": "Winstrike"}, {"id": 3, "collectableType": "Wins", "progressRules": "Winstrike", "startStepIndex": 5}],
            "eventSteps": [{"id": 1, "typeId": 1, "index": 0, "cap": 0}, {"id": 2, "typeId": 1, "index": 1, "cap": 2}, {"id": 3, "typeId": 1, "index": 2, "cap": 4}, {"id": 4, "typeId": 3, "index": 0, "cap": 2}],
            "eventSchedule": [{"id": 7, "typeId": 1, "duration": 4}, {"id": 8, "typeId": 1, "duration": 4}, {"id": 9, "typeId": 2, "duration": 4}, {"id": 10, "typeId": 3, "duration": 4}]
        }
        """);

    public PlayerTransactionTests() => player.Start(new UserRegisterTransaction());

    public void Dispose() => player.Dispose();

    int Gold => player.Purse.GetItemAmount(Reward.GoldId);

    LibEventInstance[] Events(params int[] ids) => [.. ids.Select(player.Get<ILibEventSchedule>().GetInstance)];

    M3FinishMissionTransaction Finish(bool isVictory, params int[] events) =>
        player.Start(M3FinishMissionTransaction.Create(1, 4, isVictory, 0, 3, [], isVictory ? "win" : "fail", Events(events)));

    M3StartMissionTransaction Begin(params int[] events) =>
        player.Start(M3StartMissionTransaction.Create(1, Reward.CreateEmpty(), Events(events)));

    [Fact]
    public void A_new_player_gets_something_to_begin_with_once()
    {
        player.Start(new UserRegisterTransaction());
        Assert.Equal((100, 5), (Gold, player.Purse.GetHeartsAmount()));
        Assert.Empty(player.Journal());
    }

    [Fact]
    public void Levels_cost_boosters_and_pay_or_take_a_heart()
    {
        Assert.False(player.Start(M3StartMissionTransaction.Create(1, Reward.CreateWithItem(14, 1), [])).Result);
        player.Give(14, 2);
        player.Start(M3NeedSpendHeartTransaction.Create(true));
        Assert.True(player.Start(M3StartMissionTransaction.Create(1, Reward.CreateWithItem(14, 1), [])).Result);
        Assert.True(player.Start(M3UseBoosterTransaction.Create(1, Reward.CreateWithItem(14, 1), 3)).Result);
        Assert.False(player.Start(M3UseBoosterTransaction.Create(1, Reward.CreateWithItem(14, 1), 3)).Result);
        player.Start(M3NeedSpendHeartTransaction.Create(false));
        Assert.True(Finish(isVictory: true).Result);
        Assert.Equal((150, 3, 2, 5), (Gold, player.Purse.GetItemAmount(Reward.EnergyId), player.Info.Mission.MissionId, player.Purse.GetHeartsAmount()));

        for (var hearts = 4; hearts >= 0; hearts--)
        {
            Assert.True(Finish(isVictory: false).Result);
            Assert.Equal((hearts, 2), (player.Purse.GetHeartsAmount(), player.Info.Mission.MissionId));
        }
        Assert.False(Finish(isVictory: false).Result);
        Assert.StartsWith("NeedSpendHeart StartMission UseBooster NeedSpendHeart FinishMission FinishMission", player.JournalNames());
    }

    [Fact]
    public void Wins_lead_a_timed_event_on_and_a_loss_ends_the_streak()
    {
        using var log = Log.Capture();
        var events = player.Info.EventsModel;
        Begin(7, 9); // 9 has no steps
        Assert.Equal([7], events.GetAllInstances());
        Assert.Equal("[EventStartTransaction] Event of type 2 doesn't contain steps", Assert.Single(log.Errors));

        int Win()
        {
            Finish(isVictory: true, 7);
            return events.ReadLogicProgress(7);
        }
        Assert.Equal([1, 2, 3, 4, 4], Enumerable.Range(0, 5).Select(_ => Win()));
        Assert.True(events.GetWinResult() is { NewStep.IsLast: true, OldProgress: 4 });
        Finish(isVictory: false, 7);
        Assert.Equal(0, events.ReadLogicProgress(7));

        // A level that never ended is a loss too.
        Win();
        player.Start(SetMatch3StateTransaction.Create(true));
        Assert.Equal(1, events.ReadLogicProgress(7));
        player.Start(SetMatch3StateTransaction.Create(true));
        Assert.Equal(0, events.ReadLogicProgress(7));

        Begin(8); // 7 is over
        Assert.Equal([8], events.GetAllInstances());
    }

    [Fact]
    public void A_mistake_in_a_timed_event_costs_nobody_the_level()
    {
        using var log = Log.Capture();
        Begin(10, 7); // 10 should start on a step that it doesn't have
        Assert.Equal(("StartMission", 7), (player.JournalNames(), Assert.Single(player.Info.EventsModel.GetAllInstances())));
        Assert.StartsWith("[Transaction] EventStartTransaction of event 10", Assert.Single(log.Errors), StringComparison.Ordinal);
    }

    sealed class Statistics : List<object>, IExplorationAnalyticsController
    {
        public long ExplorationEvent<T>(T data)
        {
            Add(data!);
            return 0;
        }
    }

    [Fact]
    public void Shops_sell_for_what_the_player_holds()
    {
        var statistics = new Statistics();
        player.Process.Bind<IExplorationAnalyticsController>(statistics);
        using var log = Log.Capture();
        player.Purse.ApplyCost(Reward.CreateWithItem(Reward.HeartsId, 2));
        Assert.Equal((true, 5), (player.Start(PurchaseTransaction.Create(23)).Result, player.Purse.GetHeartsAmount()));
        player.Give(Reward.GoldId, 1000);
        Assert.False(player.Start(PurchaseTransaction.Create(23)).Result); // all hearts are there
        player.Purse.ApplyCost(Reward.CreateWithItem(Reward.GoldId, 1000));
        Assert.False(player.Start(PurchaseTransaction.Create(99)).Result);
        Assert.Equal(["Invalid purchase id 99"], log.Errors);
        Assert.True(player.Start(PurchaseTransaction.Create(Reward.CreateWithItem(Reward.GoldId, 10), Reward.CreateWithItem(Wood, 1), 0)).Result);
        Assert.Equal((0, 1), (Gold, player.Purse.GetItemAmount(Wood)));
        Assert.Equal("Purchase Purchase", player.JournalNames());
        Assert.Equal([new AnalyticResourceBuy(23, player.Clock.Now.ToUnixTimeMilliseconds())], statistics);
    }

    [Fact]
    public void Collections_are_bought_piece_by_piece_and_rewarded_once()
    {
        var collections = player.Info.GameCollections;
        player.Start(BuyCollectionItemTransaction.Create(Key));
        player.Start(BuyCollectionItemTransaction.Create(Key)); // complete already
        Assert.Equal(90, Gold);
        Assert.True(player.Get<ITransactionController>().BuyRestOfCollection(player.Info.GameCollections, player.Purse, player.Get<LibChapter>(), 1, CollectionItemType.Artifact));
        Assert.Equal((60, (4, 4)), (Gold, collections.GetCollectionStatus(1, CollectionItemType.Artifact)));
        Assert.Equal("BuyCollectionItem BuyCollectionItem BuyCollectionItem BuyCollectionItem", player.JournalNames());

        Assert.Equal(500, player.Start(EpisodeRewardTransaction.Create(1, CollectionItemType.Artifact)).EpisodeReward[Reward.GoldId]);
        Assert.True(player.Start(EpisodeRewardTransaction.Create(1, CollectionItemType.Artifact)).EpisodeReward.IsEmpty);
        Assert.Equal(560, Gold);
    }

    [Fact]
    public void A_journey_is_offered_then_made_and_may_complete_the_collections()
    {
        using var log = Log.Capture();
        player.Act("episode", """{"episode": 2, "target": "pier"}""");
        var offer = (NoCompleteCollectionActionData)Assert.Single(player.Watch());
        Assert.Equal((1, 1), (offer.CurrentEpisodeId, player.Info.Chapter.CurrentChapter));
        offer.Transaction.DoFillCollection(offer.CurrentEpisodeId);
        player.Start(offer.Transaction);
        Assert.Equal((100 - 4 * 10 - 1, 2, 21), (Gold, player.Info.Chapter.CurrentChapter, player.Info.GameLevel.CurrentLevel));
        Assert.True(player.Info.GameCollections.IsEpisodeCompleted(1));
        Assert.Equal([new LocationChangeActionData(21, "pier", IsEpisode: true) { Creator = nameof(EpisodeTravelTransaction) }], player.Watch());

        player.Act("gameLevel", """{"gameLevel": 12}""");
        player.Start(((ShowTravelWindowActionData)Assert.Single(player.Watch())).Transaction);
        Assert.Equal((2, 12), (player.Info.Chapter.CurrentChapter, player.Info.GameLevel.CurrentLevel)); // back, but not in the story

        // There is no such level, no such episode, and no level in episode 3.
        player.Start(LevelTravelTransaction.Create(99, null));
        player.Start(EpisodeTravelTransaction.Create(9, null));
        player.Start(EpisodeTravelTransaction.Create(3, null));
        Assert.Equal(["No main level for episode 3"], log.Errors);
        Assert.Equal("EpisodeTravel LevelTravel", player.JournalNames());
    }

    [Fact]
    public void Lessons_and_crafting_are_told_to_the_server()
    {
        player.Act("tutorialStateChange", """{"id": 4, "state": 1}""");
        Assert.Equal(4, player.Info.Tutorial.GetCurrentTutorial().Id);
        player.Act("tutorialComplete", """{"tutorialId": 4}""");
        player.Act("tutorialComplete", """{"tutorialId": 4}""");
        Assert.True(player.Info.Tutorial.IsCompleted(4));

        var recipe = new CraftInfo(1, 0, Reward.CreateWithItem(Reward.GoldId, 60), Reward.CreateWithItem(Wood, 1));
        player.Start(CraftTransaction.Create(recipe));
        player.Start(CraftTransaction.Create(recipe));
        Assert.Equal((40, 1, 1), (Gold, player.Purse.GetItemAmount(Wood), player.Info.Craft.CraftCompleteCount));
        player.Start(TestSetMissionTransaction.Create(40));
        Assert.Equal("CompleteTutorial Craft testSetLevel", player.JournalNames());
    }
}
