using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Tests.TestPlayer;

namespace Cloudlift.Game.Tests;

public sealed class TransactionRunnerTests : IDisposable
{
    readonly TestPlayer player = new("""
        {
            "mapItem": [{"id": 101}], "mapItemStates": [{"itemId": 101, "order": 0}, {"itemId": 101, "order": 1}, {"itemId": 101, "order": 2}],
            "metaObject": [{"id": 7}], "metaState": [{"metaId": 7, "state": 0, "trigger": {"state": [1]}}, {"metaId": 7, "state": 1}],
            "quest": [{"id": 1, "chapter": 1}, {"id": 2, "chapter": 1, "prevId": 1}],
            "task": [
                {"id": 10, "questId": 1, "endRequirement": {"item": {"id": 31, "amount": 5}}},
                {"id": 20, "questId": 2, "endRequirement": {"item": {"id": 31, "amount": 90}}}],
            "actionsContainer": [{"id": 1, "actions": [{"name": "musicStop"}]}]
        }
        """);

    static readonly ObjectId Bridge = new(1, 11);

    public void Dispose() => player.Dispose();

    [Fact]
    public void A_tree_of_transactions_is_one_change_with_one_command_and_one_list_to_play()
    {
        var before = player.StateHash();
        player.Start(new Probe(root =>
        {
            player.Give(Wood, 5);
            Assert.True(player.Storage.IsTransaction);
            Assert.Empty(player.Journal());
            root.Show(new TalkDialogActionData(1));
            player.Start(new Probe(child =>
            {
                child.Show(new TalkDialogActionData(2, rotateActors: false));
                child.Show(new HintActionData(3));
            }) { Command = "never told" });
            player.Start(new Probe(child => child.Show(new HintActionData(4))) { Silence = true });
            player.Get<ITransactionController>().StartVisualTransaction(new TalkDialogActionData(5));
        }) { Command = "told" });

        var seen = player.Watch();
        Assert.Equal([VisualActionType.TalkDialog, VisualActionType.Hint, VisualActionType.TalkDialog], seen.Select(action => action.Type));
        Assert.Equal([1, 2], ((TalkDialogActionData)seen[0]).DialogIds);
        Assert.Equal((true, nameof(Probe)), (((TalkDialogActionData)seen[0]).RotateActors, seen[0].Creator));
        Assert.Equal(before, Assert.Single(player.Journal())["args"]!["hash"]!.ToString());
        Assert.False(player.Storage.IsTransaction);
        using var killed = player.AfterAKill();
        Assert.Equal(5, killed.GetAllValues<Saves.Rows.Item>().Single(item => item.id == Wood).amount);
    }

    /// A quest ends with words and the next one begins with some: that is one conversation, unless there is something to be seen between.
    [Fact]
    public void People_go_on_talking_over_what_nobody_sees()
    {
        player.Start(new Probe(root =>
        {
            root.Show(new TalkDialogActionData(1));
            root.Show(new SetGroupActionData(2));
            root.Show(new QuestPanelActionData());
            root.Show(new TalkDialogActionData(2));
            root.Show(new CompleteQuestActionData(1));
            root.Show(new TalkDialogActionData(3));
        }));
        var seen = player.Watch();
        Assert.Equal([VisualActionType.TalkDialog, VisualActionType.SetGroup, VisualActionType.QuestPanel, VisualActionType.CompleteQuest, VisualActionType.TalkDialog], seen.Select(action => action.Type));
        Assert.Equal([1, 2], ((TalkDialogActionData)seen[0]).DialogIds);
    }

    [Fact]
    public void An_invalid_transaction_changes_nothing_and_says_nothing()
    {
        using var log = Log.Capture();
        player.Start(new Probe(_ => player.Give(Wood, 5)) { Valid = false, Command = "never told" });
        Assert.Empty(log.Lines);
        Assert.Empty(player.Journal());
        Assert.Equal(0, player.Purse.GetItemAmount(Wood));
    }

    [Fact]
    public void What_failed_in_the_middle_never_happened()
    {
        player.QuestItems.CheckIn(Bridge, 101);
        player.Get<IMetaItemInternal>().Init(7, [Bridge]);
        player.Quests.Init();
        player.Watch();
        player.Give(Reward.GoldId, 7);
        var seed = player.Info.Generator.Seed;

        Assert.Throws<InvalidOperationException>(() => player.Start(new Probe(root =>
        {
            root.Show(new HintActionData(1));
            player.Give(Wood, 5); // completes a quest, which starts the next one
            Assert.Equal(QuestState.Active, player.Quests.GetQuestState(2));
            player.QuestItems.NextState(Bridge);
            player.Get<IMetaItemInternal>().ItemChangeState(Bridge, 1);
            player.Get<IGeneratorInternal>().GenerateInt(1, 9);
            player.Info.Chapter.GoToChapter(2, 21);
            player.Info.GameLevel.GoToLevel(21);
            player.Start(ActionsContainerTransaction.Create(1, ActionsContainerStatus.Started));
            throw new InvalidOperationException();
        }) { Command = "never told" }));

        void Check()
        {
            Assert.Equal((0, 7), (player.Purse.GetItemAmount(Wood), player.Purse.GetItemAmount(Reward.GoldId)));
            Assert.Equal((QuestState.Active, QuestState.Available), (player.Quests.GetQuestState(1), player.Quests.GetQuestState(2)));
            Assert.Equal(1, Assert.Single(player.Quests.ActiveQuests).QuestId);
            Assert.False(player.QuestItems.TryGetByLibId(101, out _));
            Assert.Equal((0, 1, 11), (player.Get<IMetaItemInternal>().GetOrCreateItem(7).State, player.Info.Chapter.CurrentChapter, player.Info.GameLevel.CurrentLevel));
            Assert.False(player.Info.ActionContainerModel.HasUnfinishedActionContainers || player.Storage.IsTransaction);
            Assert.Empty(player.Journal());
        }
        Check();
        Assert.Empty(player.Watch());
        Assert.Equal(seed, player.Info.Generator.Seed);

        player.Restart();
        player.Quests.Init();
        Check();
        player.Start(new Probe(_ => player.Give(Wood, 5)) { Command = "told" });
        Assert.Equal(QuestState.Active, player.Quests.GetQuestState(2));
        Assert.Equal("Craft", player.JournalNames());
    }

    [Fact]
    public void Whoever_started_a_transaction_that_failed_may_go_on()
    {
        player.Start(new Probe(root =>
        {
            player.Give(Wood, 1);
            root.Show(new TalkDialogActionData(1));
            Assert.Throws<InvalidOperationException>(() => player.Start(new Probe(child =>
            {
                player.Give(Wood, 1);
                child.Show(new TalkDialogActionData(2));
                child.Show(new HintActionData(3));
                throw new InvalidOperationException();
            })));
            player.Give(Wood, 1);
        }));
        Assert.Equal(2, player.Purse.GetItemAmount(Wood));
        Assert.Equal([1], ((TalkDialogActionData)Assert.Single(player.Watch())).DialogIds);
    }

    [Fact]
    public void The_map_may_play_and_start_more_while_the_transaction_still_runs()
    {
        using var log = Log.Capture();
        var (queue, played) = (player.Get<IActionContainer>(), new List<int>());
        queue.OnDataUpdated += () =>
        {
            played.Add(((HintActionData)queue.GetActionData()!).DialogId);
            if (played.Count > 1)
                throw new InvalidOperationException("no such bubble");
            player.Start(new Probe(child =>
            {
                player.Give(Wood, 2);
                child.Show(new HintActionData(2));
            }) { Command = "belongs to the first" });
        };
        player.Start(new Probe(root => root.Show(new HintActionData(1))) { Command = "told" });
        Assert.Equal([1, 2], played);
        Assert.Equal(2, player.Purse.GetItemAmount(Wood));
        Assert.Single(player.Journal());
        Assert.Contains("no such bubble", Assert.Single(log.Errors));
    }
}
