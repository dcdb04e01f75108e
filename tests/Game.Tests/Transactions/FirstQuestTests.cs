using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests;

/// Juna arrives on Kettle Rock, earns energy in the first level, clears the bramble away and rings the dock bell.
public sealed class FirstQuestTests
{
    const int Bramble = 1, Bell = 2; // as numbered on the map
    const int Comics = 3, Please = 23, FiresAndCake = 24; // the scenes

    [Fact]
    public void The_first_quest_is_played_by_transactions_alone_over_three_restarts()
    {
        using var log = Log.Capture();
        using var player = TestPlayer.OfTheStory();
        OpenMap(player);
        player.Start(new UserRegisterTransaction());
        player.Start(ActionsContainerTransaction.Create(Comics, ActionsContainerStatus.Completed));
        Assert.Equal(1, Assert.Single(player.Quests.ActiveQuests).QuestId);
        var seen = player.Watch();
        Assert.True(seen.OfType<CompleteQuestActionData>().Single().QuestId == CompleteQuestActionData.BeforeFirst);
        Assert.Equal([1], seen.OfType<TalkDialogActionData>().Single().DialogIds);
        Assert.Single(seen.OfType<ResetFirstQuestActionData>());

        // There is no energy yet.
        player.Start(UseItemTransaction.Create(Bramble, MapItemType.QuestItem));
        Assert.Single(player.Journal());
        var level = player.Info.Mission.MissionId;
        player.Start(M3NeedSpendHeartTransaction.Create(true));
        player.Start(M3StartMissionTransaction.Create(level, Reward.CreateEmpty(), []));
        player.Start(M3NeedSpendHeartTransaction.Create(false));
        player.Start(M3FinishMissionTransaction.Create(level, 5, true, 0, 2, [new(1, 12, StoredType.Statistic)], "win", []));

        Restart(player);
        Assert.Empty(player.Watch()); // the story doesn't begin again
        player.Start(UseItemTransaction.Create(Bramble, MapItemType.QuestItem));
        Assert.Equal(Please, player.Watch().OfType<ActionsContainerActionData>().Single().LibId);
        player.Start(ActionsContainerTransaction.Create(Please, ActionsContainerStatus.Completed));
        Assert.True(player.Quests.ActiveQuests[0].Progress[0].IsComplete);

        Restart(player);
        var gold = player.Purse.GetItemAmount(Reward.GoldId);
        player.Start(UseItemTransaction.Create(Bell, MapItemType.QuestItem));
        Assert.Equal((QuestState.Completed, QuestState.Active), (player.Quests.GetQuestState(1), player.Quests.GetQuestState(2)));
        player.Start(ActionsContainerTransaction.Create(FiresAndCake, ActionsContainerStatus.Completed));
        Assert.Equal([2, 3], TalksOfTheStory(player));

        Restart(player);
        Assert.Equal((QuestState.Completed, QuestState.Active), (player.Quests.GetQuestState(1), player.Quests.GetQuestState(2)));
        Assert.Equal(gold, player.Purse.GetItemAmount(Reward.GoldId));
        Assert.Equal((1, 1), (player.Info.GameCollections.GetScrollsCount(1101), player.Info.GameCollections.GetScrollsCount(1111)));

        // The journal tells the same story, and ends where the player stands.
        var journal = player.Journal();
        Assert.Equal("ActionContainer NeedSpendHeart StartMission NeedSpendHeart FinishMission UseItem ActionContainer UseItem ActionContainer", player.JournalNames());
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 8, 9], journal.Select(command => (int)command["cnt"]!));
        Assert.Equal([101, 102], new[] { journal[5], journal[7] }.Select(command => (int)command["args"]!["libId"]!));
        Assert.Equal(journal[1]["args"]!["hash"]!.ToString(), journal[4]["args"]!["hash"]!.ToString()); // a level pays at its end
        Assert.Equal(4, journal.Select(command => command["args"]!["hash"]!.ToString()).Append(player.StateHash()).Distinct().Count());
        Assert.Empty(log.Errors);
    }

    /// Also when the first quest ends within a scene, which swallows what the next one would say.
    [Theory]
    [InlineData(Bramble, Bell)]
    [InlineData(Bell, Bramble)]
    public void The_way_to_the_bridge_is_told_whatever_was_done_last(int first, int last)
    {
        using var player = TestPlayer.OfTheStory();
        OpenMap(player);
        player.Start(new UserRegisterTransaction());
        player.Start(ActionsContainerTransaction.Create(Comics, ActionsContainerStatus.Completed));
        player.Purse.ApplyReward(Reward.CreateWithItem(Reward.EnergyId, 2));
        player.Start(UseItemTransaction.Create(first, MapItemType.QuestItem));
        player.Start(UseItemTransaction.Create(last, MapItemType.QuestItem));
        Assert.Equal([1, 2, 3], TalksOfTheStory(player));
    }

    /// Quests beside it have theirs, with higher numbers.
    static IEnumerable<int> TalksOfTheStory(TestPlayer player) => player.Watch().OfType<TalkDialogActionData>().SelectMany(talk => talk.DialogIds).Where(talk => talk <= 3);

    static void Restart(TestPlayer player)
    {
        player.Restart();
        OpenMap(player);
    }

    /// The map shows its things, and then the quests begin.
    static void OpenMap(TestPlayer player)
    {
        player.QuestItems.CheckIn(new(Bramble, 1), 101);
        player.QuestItems.CheckIn(new(Bell, 1), 102);
        player.Quests.Init();
    }
}
