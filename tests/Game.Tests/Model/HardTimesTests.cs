/*
 * Runs transactions, saves and restarts on a TestPlayer and compares purse, quests, characters,
 * map objects and collections afterwards. The tests share no state: each builds its own player,
 * from a JSON library made for the case, from the default one or from OfTheStory, and disposes of
 * it at the end. Where quests are read after a restart, Quests.Init has to be called again first.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Tests.TestPlayer;

namespace Cloudlift.Game.Tests;

/// What must hold when something around the player's state goes wrong: a broken listener, a crash, an old save.
public sealed class HardTimesTests
{
    [Fact]
    public void A_broken_counter_on_the_screen_costs_the_player_nothing()
    {
        using var log = Log.Capture();
        // Quest 2 follows quest 1 through prevId. Five pieces of wood end task 10 and with it
        // quest 1, while task 20 asks for 90 and so holds quest 2 at Active.
        using var player = new TestPlayer("""
            {
                "quest": [{"id": 1, "chapter": 1}, {"id": 2, "chapter": 1, "prevId": 1}],
                "task": [{"id": 10, "questId": 1, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 5}}},
                         {"id": 20, "questId": 2, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 90}}}]
            }
            """);
        player.Quests.Init();
        var heard = 0;
        // The broken listener is added before the counting one, so heard only rises if a throw
        // does not keep later listeners from being called.
        player.Purse.Inventory.OnInventoryChanged += _ => throw new InvalidOperationException("a counter that is gone");
        player.Purse.Inventory.OnInventoryChanged += _ => heard++;
        // This throws while the quests move on; quest 1 must still be completed and quest 2 still
        // begin.
        player.Quests.OnTaskChanged += (_, _) => throw new InvalidOperationException("a marker that is gone");
        player.Start(new Probe(_ => player.Give(Wood, 5)));

        Assert.Equal((5, QuestState.Completed, QuestState.Active), (player.Purse.GetItemAmount(Wood), player.Quests.GetQuestState(1), player.Quests.GetQuestState(2)));
        Assert.True(heard > 0);
        // The log entry has to name the class the listener belongs to as well as the message, or
        // the broken listener could not be found.
        Assert.Contains(log.Errors, error => error.Contains(nameof(HardTimesTests)) && error.Contains("a counter that is gone"));
        player.Restart();
        player.Quests.Init();
        Assert.Equal((5, QuestState.Active), (player.Purse.GetItemAmount(Wood), player.Quests.GetQuestState(2)));
    }

    [Fact]
    public void Closing_the_game_in_a_talk_loses_nobody()
    {
        using var player = TestPlayer.OfTheStory();
        // No later step ends this dialog, so the group, the state of the character and the save
        // all happen while the talk is still open.
        player.Act("talkDialog", """{"dialogId": 1}""");
        player.Act("setGroup", """{"groupId": 2}""");
        player.Act("npcSetState", """{"npcId": "Osric", "stateId": "winch"}""");
        player.Storage.Save();
        player.Restart();
        Assert.Equal((2, "winch"), (player.Info.CharactersGroupModel.CurGroup?.Id, player.Info.NpcStatesModel.ReadNpcState("Osric")?.StateId));
    }

    [Fact]
    public void Everybody_with_a_row_in_the_save_is_remembered()
    {
        // Agatha has a dbId and Goat has none. Both states are written in the same way, but only
        // Agatha's is there after the restart; Goat's reads as null.
        using var player = new TestPlayer("""
            {"npc": [{"id": 5, "stringId": "Agatha", "dbId": 4}, {"id": 6, "stringId": "Goat"}],
             "npcStates": [{"id": 1, "npcId": "Agatha", "stateId": "knits", "isVisible": 1}, {"id": 2, "npcId": "Goat", "stateId": "eats", "isVisible": 1}]}
            """);
        foreach (var (npc, state) in new[] { ("Agatha", "knits"), ("Goat", "eats") })
            player.Info.NpcStatesModel.WriteNpcState(npc, player.Get<ILibNpcStates>().GetState(npc, state));
        player.Storage.Save();
        player.Restart();
        Assert.Equal(("knits", null), (player.Info.NpcStatesModel.ReadNpcState("Agatha")?.StateId, player.Info.NpcStatesModel.ReadNpcState("Goat")?.StateId));
    }

    [Fact]
    public void Things_of_another_island_are_no_parts_though_they_have_the_same_numbers()
    {
        using var player = new TestPlayer("""
            {
                "mapItem": [{"id": 101}], "mapItemStates": [{"itemId": 101, "order": 0, "actions": [{"name": "nextState"}]}, {"itemId": 101, "order": 1}],
                "metaObject": [{"id": 7}],
                "metaState": [{"metaId": 7, "state": 0, "trigger": {"state": 0}, "reward": [{"weight": 1, "reward": {"gold": 70}}]}, {"metaId": 7, "state": 1}]
            }
            """);
        // The object is number 5 on level 11 and the only part of meta object 7. Its next step to
        // state 1 does not matter here, as the meta object waits for a part in state 0.
        player.QuestItems.CheckIn(new(5, 11), 101);
        player.Get<IMetaItemInternal>().Init(7, [new(5, 11)]);
        player.Start(LevelTravelTransaction.Create(12, null));
        // Same number and same library id, but on level 12. If parts were compared by number
        // alone, using this object could move meta object 7 on and pay its 70 gold; both must stay
        // at 0.
        player.QuestItems.CheckIn(new(5, 12), 101);
        player.Start(UseItemTransaction.Create(5, MapItemType.QuestItem));
        Assert.Equal((0, 0), (player.Purse.GetItemAmount(Reward.GoldId), player.Info.MetaObjects.GetOrCreateItem(7).State));
    }

    [Fact]
    public void A_crash_during_unlimited_hearts_takes_none()
    {
        using var player = new TestPlayer();
        player.Give(UnlimitedHearts, 1);
        // Read after the booster is given, because the booster brings a heart of its own.
        var hearts = player.Purse.GetHeartsAmount();
        // The level is entered as one that costs a heart and is never finished. Without the
        // booster such a debt is collected at the restart; with it the amount must stay the same
        // and HasHearts must hold.
        player.Start(M3NeedSpendHeartTransaction.Create(true));
        player.Restart();
        Assert.Equal((hearts, true), (player.Purse.GetHeartsAmount(), player.Purse.HasHearts));
    }

    [Fact]
    public void The_rest_of_a_collection_is_every_piece_also_when_one_is_held_twice()
    {
        using var player = new TestPlayer("""
            {
                "episode": [{"id": 1, "order": 1, "scrollCost": {"gold": 10}}],
                "collections": [{"id": 1001, "episodeId": 1, "type": "scroll", "count": 1}, {"id": 1002, "episodeId": 1, "type": "scroll", "count": 1}, {"id": 1003, "episodeId": 1, "type": "scroll", "count": 1}]
            }
            """);
        player.Give(Reward.GoldId, 25);
        // Two copies of 1001 leave 1002 and 1003 missing, at 10 gold each: 25 - 20 = 5. Counting
        // totals instead, 3 - 2 = 1, would charge 10 and leave a piece out.
        player.Info.GameCollections.AddCollectionReward(Reward.CreateWithItem(1001, 2));
        Assert.True(player.Get<ITransactionController>().BuyRestOfCollection(player.Info.GameCollections, player.Purse, player.Get<LibChapter>(), 1, CollectionItemType.Scroll));
        Assert.All([1001, 1002, 1003], id => Assert.True(player.Info.GameCollections.IsItemCollected(id)));
        Assert.Equal(5, player.Purse.GetItemAmount(Reward.GoldId));
    }

    [Fact]
    public void Who_played_before_there_was_a_first_gift_gets_it_once()
    {
        using var player = TestPlayer.OfTheStory();
        // A mission finished before the registration gives the player a past; the gift of five
        // hearts must come all the same.
        player.Start(M3FinishMissionTransaction.Create(1, 5, true, [], "win", []));
        player.Start(new UserRegisterTransaction());
        Assert.Equal(5, player.Purse.GetHeartsAmount());
        // ToArray takes a copy first, because ApplyCost changes the inventory that is being walked
        // through. Hearts are left out here and paid on their own below.
        foreach (var (item, amount) in player.Purse.Inventory.Each.Where(entry => entry.Key != Reward.HeartsId).ToArray())
            player.Purse.ApplyCost(Reward.CreateWithItem(item, amount));
        player.Purse.ApplyCost(Reward.CreateWithItem(Reward.HeartsId, 5));
        player.Storage.Save();
        player.Restart();
        // The purse is empty now, just as before the gift, so emptiness cannot be the sign that
        // the gift is due. That it was given has to be remembered in the save.
        player.Start(new UserRegisterTransaction());
        Assert.True(player.Purse.IsEmpty); // all spent is not begun anew
    }
}
