/*
 * Drives the quest controller of a test player and checks which quests run, which tasks end and
 * which story actions are handed out. A test opens the map to begin the quests, gives items
 * through the purse and reads the outcome from the controller. Restart builds a new process over
 * the same save, so the map has to be opened again before quests go on, and what still holds then
 * came from the save. One test takes the real story in place of the small design.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Tests.TestPlayer;

namespace Cloudlift.Game.Tests;

public sealed class QuestTests
{
    /// <summary>
    /// The island's item table doesn't list stones; the quest design refers to them by this id
    /// alone.
    /// </summary>
    const int Stone = 32;

    /// Quest 1 asks for wood, then 2 and 3 follow it; 4 to 6 wait for stones; 9 belongs to the second episode.
    const string Quests = """
        {
            "quest": [
                {"id": 1, "chapter": 1, "isMain": 1, "showInPanel": 1},
                {"id": 2, "chapter": 1, "prevId": 1}, {"id": 3, "chapter": 1, "prevId": 1, "isMain": 1},
                {"id": 4, "chapter": 1, "startRequirement": {"item": {"id": 32, "amount": 1}}},
                {"id": 5, "chapter": 1, "startRequirement": {"item": {"id": 32, "amount": 1}}},
                {"id": 6, "chapter": 1, "startRequirement": {"item": {"id": 32, "amount": 1}}},
                {"id": 9, "chapter": 2}],
            "task": [
                {"id": 10, "questId": 1, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 5}}, "endAction": [{"name": "ten"}]},
                {"id": 11, "questId": 1, "order": 2, "endRequirement": {"item": {"id": 32, "amount": 9}}, "endAction": [{"name": "eleven"}]},
                {"id": 20, "questId": 2, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 90}}},
                {"id": 30, "questId": 3, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 90}}},
                {"id": 40, "questId": 4, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 90}}},
                {"id": 50, "questId": 5, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 90}}},
                {"id": 60, "questId": 6, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 90}}},
                {"id": 90, "questId": 9, "order": 1, "endRequirement": {"item": {"id": 31, "amount": 90}}}]
        }
        """;

    /// Notes the design's actions instead of carrying them out.
    sealed class Actions : List<string>, IExternalCmdController
    {
        /// <summary>
        /// Keeps names in the order they arrive and ignores the rest, so a test can compare the
        /// list with the endAction names of tasks 10 and 11.
        /// </summary>
        public void CreateTransactions(IReadOnlyList<StateAction> actions, object? context, MapItemType type, bool silence) =>
            AddRange(actions.Select(action => action.Name));
    }

    /// <summary>
    /// The list is bound before Init because Init itself can end tasks and hand out actions, as
    /// when the wood for task 10 is already in the purse. Each call returns a fresh list, so it
    /// holds only what happened since that opening. After a restart the new container has no
    /// binding, and this must be called again.
    /// </summary>
    static Actions OpenMap(TestPlayer player)
    {
        var actions = new Actions();
        player.Process.Bind<IExternalCmdController>(actions);
        player.Quests.Init();
        return actions;
    }

    /// <summary>
    /// Adds to what the player has, so amounts add up over calls: 3 wood and 3 more make 6, enough
    /// for the 5 of task 10.
    /// </summary>
    static void Give(TestPlayer player, int item, int amount) => player.Purse.ApplyReward(Reward.CreateWithItem(item, amount));

    /// <summary>
    /// Sorted by id, so the expected text doesn't depend on the order in which the controller keeps
    /// its quests.
    /// </summary>
    static string Active(TestPlayer player) => string.Join(" ", player.Quests.ActiveQuests.Select(quest => quest.QuestId).Order());

    /// A server may say anything, and the story must lead on from it.
    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    [InlineData(-1)]
    public void A_quest_in_a_state_that_no_save_keeps_begins_again(int status)
    {
        using var player = new TestPlayer(Quests);
        // Written straight into the table, past the controller, and followed by a restart so that
        // the models start from this row.
        player.Storage.RunQuery("insert into Quest (id, status) values (1, ?)", status);
        player.Restart();
        OpenMap(player);
        Assert.Equal("1", Active(player));
    }

    [Fact]
    public void The_story_has_a_beginning()
    {
        using var player = TestPlayer.OfTheStory();
        using var log = Log.Capture();
        OpenMap(player);
        // At least one main quest must have a task left to do, or a new player would have nothing
        // to lead them on.
        Assert.Contains(player.Quests.ActiveQuests, quest => quest.IsMain && quest.Progress.Any(task => !task.IsComplete));
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void A_quest_is_done_task_by_task_over_restarts()
    {
        using var player = new TestPlayer(Quests);
        // Nothing has a state until Init has run, not even the first quest.
        Assert.Equal(QuestState.None, player.Quests.GetQuestState(1));
        OpenMap(player);
        Assert.Equal("1", Active(player));
        // Quest 2 belongs to the current episode but waits for quest 1, so it is Available without
        // being active. Quest 9 is of the other episode and stays None.
        Assert.Equal((QuestState.Available, QuestState.None), (player.Quests.GetQuestState(2), player.Quests.GetQuestState(9)));

        var changed = new List<string>();
        player.Quests.OnTaskChanged += (tasks, _) => changed.AddRange(tasks.Select(task => $"{task.TaskId}: {task.Value}/{task.Amount}"));
        Give(player, Wood, 3);
        // Only task 10 asks for wood in a running quest. The tasks of quests 2 to 6 ask for it
        // too, but report nothing before their quests begin.
        Assert.Equal(["10: 3/5"], changed);

        player.Restart();
        var actions = OpenMap(player);
        // The 3 wood from before the restart count: 3 + 3 reaches the 5 that task 10 needs, and
        // its action runs in this second process.
        Give(player, Wood, 3);
        Assert.Equal(["ten"], actions);

        // A task that has ended stays so when its items are spent, and its actions never run again.
        player.Purse.ApplyCost(Reward.CreateWithItem(Wood, 6));
        player.Restart();
        actions = OpenMap(player);
        // The purse is empty of wood by now, yet the ended task shows its full 5/5 instead of 0/5.
        Assert.Equal((5, 5), (player.Quests.ActiveQuests[0].Progress[0].Value, player.Quests.ActiveQuests[0].Progress[0].Amount));
        Give(player, Wood, 6);
        Assert.Empty(actions);

        // Task 11 is the last of quest 1, so its 9 stones complete the whole quest.
        Give(player, Stone, 9);
        Assert.Equal(["eleven"], actions);
        Assert.True(player.Quests.IsQuestComplete(1));
        Assert.Equal(1, player.Info.Player.LastCompleteQuest);

        player.Restart();
        actions = OpenMap(player);
        // Init meets a completed quest here and must not hand out its actions a second time.
        Assert.Empty(actions);
        Assert.True(player.Quests.IsQuestComplete(1));
    }

    [Fact]
    public void At_most_three_quests_run_and_those_that_found_no_place_come_later()
    {
        using var player = new TestPlayer(Quests);
        OpenMap(player);
        Give(player, Stone, 1);
        // One stone lets 4, 5 and 6 start, but quest 1 already holds one of the three places, so 6
        // is left out.
        Assert.Equal("1 4 5", Active(player));

        // Together with the first stone this makes the 9 that task 11 needs; only the wood for
        // task 10 is then missing.
        Give(player, Stone, 8);
        Give(player, Wood, 5); // quest 1 is done: one place for 2, 3 and 6
        Assert.Equal("2 4 5", Active(player));

        // 5 + 85 makes the 90 wood that 2, 4 and 5 ask for. Their places become free, 6 still has
        // its stones and begins, and the same 90 wood completes it at once.
        Give(player, Wood, 85); // all three are done, and 6 needed only stones
        Assert.True(player.Quests.IsQuestComplete(6));
        Assert.Equal(QuestState.Available, player.Quests.GetQuestState(3)); // its moment has passed
        player.Restart();
        OpenMap(player);
        // Opening the map looks again for quests that can start: quest 1 is complete, so 3 begins,
        // and the 90 wood in the purse ends it immediately.
        Assert.True(player.Quests.IsQuestComplete(3));
    }

    [Fact]
    public void A_new_episode_begins_its_quests_anew()
    {
        using var player = new TestPlayer(Quests);
        OpenMap(player);
        Give(player, Wood, 5);
        // The flag was raised when quest 1 began. It is reset by hand, so that finding it raised
        // again below can only come from the second episode.
        Assert.True(player.Quests.StartFirstEpisodeQuest);
        player.Quests.ResetFirstEpisodeQuest();

        // Level 21 is the main level of chapter 2. The move alone drops the running quests; those
        // of the new episode begin only with the next Init.
        player.Info.Chapter.GoToChapter(2, 21);
        Assert.Empty(player.Quests.ActiveQuests);
        player.Quests.Init();
        Assert.Equal("9", Active(player));
        Assert.True(player.Quests.StartFirstEpisodeQuest);

        player.Info.Chapter.GoToChapter(1, 11);
        var actions = OpenMap(player);
        Assert.Equal("1", Active(player));
        // Going back forgets that task 10 had ended, so the 5 wood end it again during Init and
        // its action runs a second time.
        Assert.Equal(["ten"], actions); // the wood is still there
    }

    [Fact]
    public void Quests_are_found_by_what_they_ask_for()
    {
        using var player = new TestPlayer(Quests);
        OpenMap(player);
        // Several quests ask for wood, but only quest 1 is running, and it is the one found. Where
        // no quest asks for the item, as with gold, the answer is -1.
        Assert.Equal(1, player.Quests.GetQuestForRequirement(new RewardForQuestVisitor(Wood)));
        Assert.Equal(-1, player.Quests.GetQuestForRequirement(new RewardForQuestVisitor(Reward.GoldId)));
        Assert.True(player.Quests.IsQuestVisibleInPanel(1) && !player.Quests.IsQuestVisibleInPanel(2));
    }

    [Fact]
    public void A_step_of_the_story_that_fails_does_not_stop_the_others()
    {
        using var player = new TestPlayer(Quests);
        using var log = Log.Capture();
        player.Process.Bind<IExternalCmdController>(new Broken());
        player.Quests.Init();
        Give(player, Stone, 9);
        Give(player, Wood, 5);
        Assert.True(player.Quests.IsQuestComplete(1));
        // The quests that follow must begin although the actions threw, with the places filled
        // just as when the actions succeed.
        Assert.Equal("2 4 5", Active(player));
        Assert.Contains("[Transaction] CompleteTaskTransaction of quest 1", log.Errors.First(), StringComparison.Ordinal);
        // The exception must not leave a transaction open, or later writes to the save would fall
        // into it.
        Assert.False(player.Storage.IsTransaction);
    }

    sealed class Broken : IExternalCmdController
    {
        public void CreateTransactions(IReadOnlyList<StateAction> actions, object? context, MapItemType type, bool silence)
        {
            // An empty list passes, so only tasks with an endAction, 10 and 11, can fail.
            if (actions.Count > 0)
                throw new InvalidOperationException("a mistake in the design");
        }
    }
}
