/*
 * Puts a full player state, as a server would send it, into a local save and checks what the model
 * then makes of it. Restore wraps a JSON text in a reply and lets UserDataFromServer write it to
 * the test player's storage. The model in memory doesn't follow by itself, so a test calls
 * ModelInstaller.Rebuild before it reads Purse or Info. Besides the states that must be taken over
 * there is a list of texts that must be refused as a whole, with the player's own progress still
 * in place afterwards.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Network;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;
using Cloudlift.Game.Startup;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests.Network;

public sealed class RestoreTests : IDisposable
{
    /// <summary>
    /// These are the only ids a state can refer to here. Episode 1 has two artifact collections, 1
    /// and 4, and episode 2 has one, so three used artifact collections must end as two status
    /// rows.
    /// </summary>
    const string Tables = """
        {"episode": [{"id": 1, "asset": "kettle"}, {"id": 2, "asset": "letterfall"}],
         "collections": [
            {"id": 1, "episodeId": 1, "type": "artifact", "count": 3}, {"id": 2, "episodeId": 2, "type": "artifact", "count": 3},
            {"id": 3, "episodeId": 1, "type": "scroll", "count": 1}, {"id": 4, "episodeId": 1, "type": "artifact", "count": 1}],
         "npc": [{"id": 7, "stringId": "Boy", "dbId": 70}], "tutorial": [{"id": 5, "asset": "hearts"}]}
        """;

    /// <summary>
    /// Holds awkward input on purpose: amounts as text ("12" and "1"), an entry point whose name
    /// would end an SQL statement if it were pasted into one, and a character and a tutorial (99)
    /// that Tables doesn't have. The restore has to succeed with all of it and log no error.
    /// </summary>
    const string State = """
        {"m3level": 9, "player": {"chapter": 2}, "seed": 4711, "currentLevel": 21, "cnt": 60, "groupId": 2,
         "inventory": [{"k": 3, "v": 777}, {"k": 31, "v": "12"}, {"k": 4, "v": 3}],
         "quests": [{"k": 3, "v": 2}, {"k": 17, "v": 2}, {"k": 9, "v": 2}],
         "entryPoints": {"pier'); drop table Item; --": {"level": 21, "state": 1}},
         "explorationMap": [{"k": 1, "v": {"type": 0, "id": 1, "levelId": 21, "libId": 101, "state": 2, "isDeleted": 0}},
                            {"k": 2, "v": {"type": 1, "id": 2, "levelId": 21, "libId": 501, "state": 1, "isDeleted": 0}},
                            {"k": 3, "v": {"type": 8, "id": 3, "levelId": 21, "libId": 501, "state": 1, "isDeleted": 0}}],
         "collections": [{"k": 1, "v": {"amount": 3, "used": 1}}, {"k": 2, "v": {"amount": 3, "used": 1}}, {"k": 4, "v": {"amount": 1, "used": 1}},
                         {"k": 3, "v": {"amount": 1, "used": "1"}}],
         "timeInfo": [{"id": 4, "lastUpdate": 0, "timeRemain": 3600}],
         "npcState": [{"id": "Boy", "state": "asleep"}, {"id": "Nobody", "state": "asleep"}],
         "completedTutorials": [5, 99]}
        """;

    /// <summary>
    /// xUnit makes a new instance for each test and each InlineData row, so every case begins with
    /// a new player and an empty log.
    /// </summary>
    readonly TestPlayer player = new(Tables);
    readonly LogCapture log = Log.Capture();

    /// <summary>
    /// With two dollar signs only the doubled braces insert the state; the single ones belong to
    /// the JSON.
    /// </summary>
    bool Restore(string state) => new UserDataFromServer(player.Storage, player.Get<ILibrary>(), player.Get<CommandTimer>()).TryRestore(new ServerReply(false, $$"""{"results":[{"result":{{state}}}]}""").Result);

    [Fact]
    public void The_servers_state_takes_the_place_of_the_players()
    {
        player.Give(TestPlayer.Wood, 5);
        // Leaves a command waiting to be sent. It belongs to the state that is replaced, so the
        // count of commands must be 0 after the restore.
        player.Start(new Probe(_ => { }) { Command = "Craft" });
        // The state says nothing of craftsCount, so this 4 must outlive the restore, while cnt is
        // taken from the state as 60.
        player.Storage.RunQuery("insert into IntegerValues (id, value) values (?, 4)", (int)IntegerType.craftsCount);
        Assert.True(Restore(State));
        player.Give(TestPlayer.Wood, 5); // to a state that is gone
        player.Get<ModelInstaller>().Rebuild();

        // Wood is 12, not 17, because the gift after the restore went to the old model. The last
        // quest is 17, the highest id, though 9 comes after it in the list.
        Assert.Equal((777, 12, 9, 2, 17), (player.Purse.GetItemAmount(3), player.Purse.GetItemAmount(TestPlayer.Wood), player.Info.Mission.MissionId, player.Info.Chapter.CurrentChapter, player.Info.Player.LastCompleteQuest));
        // Item 4 is in the restored inventory too but has no part in the hash; with it the two
        // sides would not agree.
        Assert.Equal(InventoryHash.CalculateHash([new(3, 777), new(TestPlayer.Wood, 12)], 9), player.StateHash());
        Assert.Equal(3600, player.Info.TimeBoosters.GetBoosterCooldown(Reward.HeartsId));
        Assert.Equal(["1 Artifact", "2 Artifact"], player.Storage.GetAllValues<CollectionStatus>().Select(row => $"{row.episodeId} {row.collectionType}"));
        // Of the three map entries only two become rows in these tables; the one of type 8 must
        // not slip into any of them.
        Assert.Equal((1, 1, 0), (player.Storage.GetAllValues<QuestItem>().Count, player.Storage.GetAllValues<SimpleItem>().Count, player.Storage.GetAllValues<QuestDecorItem>().Count));
        // The state names a character by its stringId, and the row is kept under the dbId: "Boy"
        // becomes 70, not 7. "Nobody" is dropped.
        Assert.Equal("70 asleep", string.Join(", ", player.Storage.GetAllValues<NpcStates>().Select(row => $"{row.id} {row.stateId}")));
        Assert.Equal((0, 60, 4), (player.Storage.GetNumCommands(), player.Storage.GetStoredLong(IntegerType.cnt), player.Storage.GetStoredLong(IntegerType.craftsCount)));
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void Hearts_arrive_although_nothing_is_said_about_their_time()
    {
        // There is no timeInfo here, so the three hearts must not depend on it.
        Assert.True(Restore("""{"m3level": 1, "player": {"chapter": 1}, "seed": 1, "currentLevel": 1, "cnt": 1, "groupId": 1, "inventory": [{"k": 4, "v": 3}]}"""));
        player.Get<ModelInstaller>().Rebuild();
        Assert.Equal(3, player.Purse.GetHeartsAmount());
    }

    /// The server has given it; its own is what is left.
    [Fact]
    public void Who_is_known_there_gets_no_newcomers_gift_here()
    {
        // Without a gift in the rules the purse would be empty in any case, and the test would
        // prove nothing.
        player.Get<ILibraryController>().LoadLibrary("""{"rule": {"newUserReward": {"gold": 300, "item": [{"id": 11, "amount": 2}]}}}""");
        Assert.True(Restore("""{"m3level": 9, "player": {"chapter": 1}, "seed": 1, "currentLevel": 1, "cnt": 1, "groupId": 1, "inventory": []}"""));
        player.Get<ModelInstaller>().Rebuild();
        player.Start(new UserRegisterTransaction());
        Assert.True(player.Purse.IsEmpty);
    }

    /// <summary>
    /// The rows fail for different reasons: no object with the needed fields, a missing inventory,
    /// chapter 3 beside group 1 (they are equal in the states that are accepted), a negative level
    /// or amount, an amount beyond 64 bits, times that fit into 64 bits but are still too large,
    /// and a word for a number.
    /// </summary>
    [Theory]
    [InlineData("{}")]
    [InlineData("\"sorry\"")]
    [InlineData("""{"m3level": 9, "player": {"chapter": 2}, "seed": 1, "currentLevel": 21, "cnt": 60, "groupId": 2}""")]
    [InlineData("""{"m3level": 9, "player": {"chapter": 3}, "seed": 1, "currentLevel": 31, "cnt": 60, "groupId": 1, "inventory": []}""")]
    [InlineData("""{"m3level": -5, "player": {"chapter": 2}, "seed": 1, "currentLevel": 21, "cnt": 60, "groupId": 2, "inventory": []}""")]
    [InlineData("""{"m3level": 9, "player": {"chapter": 2}, "seed": 1, "currentLevel": 21, "cnt": 60, "groupId": 2, "inventory": [{"k": 3, "v": -900}]}""")]
    [InlineData("""{"m3level": 9, "player": {"chapter": 2}, "seed": 1, "currentLevel": 21, "cnt": 60, "groupId": 2, "inventory": [{"k": 3, "v": 1e20}]}""")]
    [InlineData("""{"m3level": 9, "player": {"chapter": 2}, "seed": 1, "currentLevel": 21, "cnt": 60, "groupId": 2, "inventory": [], "timeInfo": [{"id": 4, "lastUpdate": 0, "timeRemain": 1e17}]}""")]
    [InlineData("""{"m3level": 9, "player": {"chapter": 2}, "seed": 1, "currentLevel": 21, "cnt": 60, "groupId": 2, "inventory": [], "timeInfo": [{"id": 4, "lastUpdate": 1e12}]}""")]
    [InlineData("""{"m3level": "many", "player": {"chapter": 2}, "seed": 1, "currentLevel": 21, "cnt": 60, "groupId": 2, "inventory": []}""")]
    public void What_is_no_state_changes_nothing(string state)
    {
        // The first 5 are saved before the refusal, and the second 5 are given after it to the
        // same model without a rebuild. Only if the save is untouched and the model still writes
        // to it does the restart find 5 + 5 = 10.
        player.Give(TestPlayer.Wood, 5);
        player.Storage.Save();
        Assert.False(Restore(state));
        player.Give(TestPlayer.Wood, 5);
        player.Restart();
        Assert.Equal(10, player.Purse.GetItemAmount(TestPlayer.Wood));
    }

    public void Dispose()
    {
        log.Dispose();
        player.Dispose();
    }
}
