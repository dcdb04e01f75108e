using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests;

public sealed class JournalTests
{
    static readonly Reward Boosters = Reward.CreateWithItems([new(14, 1), new(11, 2)]);

    /// Word by word as the server reads them.
    public static readonly TheoryData<ICommand, string> Commands = new()
    {
        { new LevelTravelCommand("pier", 12, "h"), """LevelTravel {"targetEntryPoint":"pier","targetLevel":12,"hash":"h"}""" },
        { new NeedSpendHeartCommand(true, "h"), """NeedSpendHeart {"needSpendHeart":true,"hash":"h"}""" },
        { new PurchaseLibCommand(23, "h"), """Purchase {"purchaseId":23,"hash":"h"}""" },
        { new StartMissionCommand(7, Boosters, "h", [3, 5]), """StartMission {"level":7,"boosters":{"14":1,"11":2},"hash":"h","events":[3,5]}""" },
        { new FinishMissionCommand(7, true, 4, 1, 3, "h", [new(5, 20, StoredType.Statistic), new(2, 0, StoredType.Goal)], "win"),
            """FinishMission {"level":7,"win":true,"remain":4,"remainBoosters":1,"bonusStars":3,"hash":"h","endData":[{"type":0,"id":5,"amount":20},{"type":1,"id":2,"amount":0}],"reason":"win"}""" },
        { new UseBoosterCommand(7, Boosters, 9, "h"), """UseBooster {"level":7,"boosters":{"14":1,"11":2},"movesSpent":9,"hash":"h"}""" },
        { new UseItemCommand(false, 102, 1, 5, "h"), """UseItem {"libId":102,"level":1,"mapObjId":5,"state":0,"hash":"h"}""" },
        { new UseItemCommand(true, 102, 1, 5, "h"), """UseSimpleItem {"libId":102,"level":1,"mapObjId":5,"state":0,"hash":"h"}""" },
        { new ActionContainerCommand(2, "h", 4), """ActionContainer {"status":2,"hash":"h","cutsceneId":4}""" },
        { new BuyCollectionItemCommand(1101, "h"), """BuyCollectionItem {"collectionItemId":1101,"hash":"h"}""" },
        { new EpisodeCollectionCommand(1, "h", CollectionItemType.Scroll), """EpisodeCollection {"episodeId":1,"hash":"h","collectionItemType":"Scroll"}""" },
        { new EpisodeTravelCommand(false, "pier", 2, "h"), """EpisodeTravel {"fillCollection":false,"targetEntryPoint":"pier","targetEpisode":2,"hash":"h"}""" },
        { new CraftCommand("h"), """Craft {"hash":"h"}""" },
        { new CompleteTutorialCommand(4, "h"), """CompleteTutorial {"tutorialId":4,"hash":"h"}""" },
        { new TestSetMissionCommand(40, "h"), """testSetLevel {"level":40,"hash":"h"}""" },
        { new LogCommand(new() { ["event_type"] = "show", ["cnt"] = 9, ["uid"] = 0 }), """log {"event_type":"show","cnt":1,"uid":0}""" },
    };

    [Theory]
    [MemberData(nameof(Commands), DisableDiscoveryEnumeration = true)]
    public void The_server_knows_every_command(ICommand command, string text) => Assert.Equal(text, $"{command.Name} {command.ArgsAsJson.ToJsonString()}");

    [Fact]
    public void Commands_are_counted_over_restarts_and_wait_in_batches()
    {
        using var player = new TestPlayer();
        var journal = player.Get<ICommandStorage>();
        journal.AddCommand(new LogCommand([]));
        journal.AddCommand(new CraftCommand("h"));
        Assert.Equal(
            """{"calls":[{"name":"log","args":{"cnt":1},"clientTs":1.7776368E+15},{"name":"Craft","args":{"hash":"h"},"cnt":1,"clientTs":1.7776368E+15}]}""",
            journal.ReadBatch().BatchEncoded);

        player.Restart();
        journal = player.Get<ICommandStorage>();
        for (var i = 0; i < 58; i++)
            journal.AddCommand(new CraftCommand("h"));
        var batch = journal.ReadBatch();
        Assert.Equal(50, player.Journal().Length);
        journal.DeleteSent(batch.MaxCommandId);
        Assert.Equal(Enumerable.Range(50, 10), player.Journal().Select(command => (int)command["cnt"]!));
        journal.DeleteSent(journal.ReadBatch().MaxCommandId);
        Assert.Equal(("""{"calls":[]}""", 0), (journal.ReadBatch().BatchEncoded, journal.ReadBatch().MaxCommandId));
    }

    [Theory]
    [InlineData("1:10 3:5 4:2", 7, "0e9783bb19176e3aa5607ddee3b5649e")]
    [InlineData("3:5 9:0 4:-1 1:10", 7, "0e9783bb19176e3aa5607ddee3b5649e")]
    [InlineData("", 0, "f1d3ff8443297732862df21dc4e57262")]
    public void The_state_hash_is_the_one_that_the_server_makes(string items, int level, string hash) =>
        Assert.Equal(hash, InventoryHash.CalculateHash(
            items.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(item => item.Split(':')).Select(item => KeyValuePair.Create(int.Parse(item[0]), int.Parse(item[1]))),
            level));
}
