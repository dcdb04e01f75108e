using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests;

/// Somebody plays the shipped story task by task, and wins a level whenever there is too little energy.
public sealed class StoryTests : IDisposable
{
    const int Kettle = 1, Letterfall = 2, Nightlight = 3, LastTalk = 31;

    /// Each island's, in the state in which it leaves.
    static readonly Dictionary<int, int> ferries = new() { [Kettle] = 112, [Letterfall] = 210 };

    const int PatienceOfPlayers = 3; // levels for one step of the story

    /// The level that belongs just before the story's end, and the quest that follows it.
    const int TheLampBurns = 29, FiveMoreMinutes = 16;

    TestPlayer player = TestPlayer.OfTheStory();
    readonly List<int> heard = [];

    ILibrary Library => player.Get<ILibrary>();
    int Level => player.Info.Mission.MissionId;
    ObjectId OnMap(int thing) => new(thing, player.Get<IGameLevel>().CurrentLevel);

    public void Dispose() => player.Dispose();

    [Fact]
    public void The_story_is_told_in_order_to_its_end_and_no_step_takes_more_than_a_few_levels()
    {
        using var log = Log.Capture();
        player.Start(new UserRegisterTransaction());
        PlayIsland(Kettle);
        Travel(Kettle);
        PlayIsland(Letterfall);
        Travel(Letterfall);
        PlayIsland(Nightlight);

        Assert.Equal(Enumerable.Range(1, LastTalk), heard.Where(talk => talk <= LastTalk)); // others belong to quests beside it
        Assert.InRange(Level, 15, Library.Missions.Count);
        Assert.Empty(log.Errors);
    }

    /// They had seen the end when Letterfall was the last island.
    [Fact]
    public void An_older_save_finds_the_way_on_and_loses_nothing()
    {
        const int VeryFarUp = 9;
        player.Dispose();
        player = TestPlayer.OfTheStory(quest => quest < VeryFarUp);
        player.Start(new UserRegisterTransaction());
        PlayIsland(Kettle);
        Travel(Kettle);
        PlayIsland(Letterfall);
        var gold = player.Purse.GetItemAmount(Reward.GoldId);

        player.Update();
        PlayIsland(Letterfall);

        Assert.Equal(VeryFarUp, Assert.Single(player.Quests.ActiveQuests).QuestId);
        Assert.Equal(gold, player.Purse.GetItemAmount(Reward.GoldId));
        Travel(Letterfall);
        Assert.Equal(Nightlight, player.Info.Chapter.CurrentChapter);
    }

    void Travel(int from)
    {
        player.Start(UseItemTransaction.Create(ferries[from], MapItemType.QuestItem));
        ActionDataBase[] seen = [.. player.Watch()];
        Listen(seen);
        player.Start(seen.OfType<NoCompleteCollectionActionData>().Single().Transaction);
    }

    void PlayIsland(int island)
    {
        foreach (var thing in Library.MapItems.EachItem.Where(thing => thing.Chapter == island))
            player.QuestItems.CheckIn(OnMap(thing.Id), (uint)thing.Id);
        player.Quests.Init();
        Listen();

        while (NextTask() is { } task && !LeadsAway(task))
        {
            if (task.QuestId == FiveMoreMinutes)
                Assert.True(Level > TheLampBurns, $"The story ends before level {Level}");
            var before = Level;
            Do(task.EndRequirement.Each[0]);
            Assert.True(Level - before <= PatienceOfPlayers, $"Task {task.Id} takes {Level - before} levels");
        }
        Assert.All(Library.QuestItems.EachItem.Where(quest => quest.ChapterId.Contains(island) && !quest.Tasks.Any(LeadsAway)), quest => Assert.True(player.Quests.IsQuestComplete(quest.Id)));
    }

    static bool LeadsAway(QuestTask task) => task.EndRequirement.Each[0] is GameLevelRequirement;

    /// The map leads along the main quests; what waits beside them costs levels of its own, and isn't paid for theirs.
    QuestTask? NextTask() => player.Quests.ActiveQuests.SelectMany(quest => quest.Progress).Where(task => !task.IsComplete)
        .Select(task => Library.QuestItems.GetTaskInfo(task.QuestId, task.TaskId)).OfType<QuestTask>()
        .OrderBy(task => (LeadsAway(task), Library.QuestItems[task.QuestId] is { IsMain: false })).FirstOrDefault();

    void Do(IRequirement asked)
    {
        switch (asked)
        {
            case MapItemRequirement thing: Use(thing.Id); break;
            case DeleteItemRequirement thing: Use(thing.Id); break;
            case ItemRequirement item: // what is asked for without a thing grows again and again
                player.Purse.ApplyReward(Reward.CreateWithItem(item.Id, (int)item.Amount.Value));
                Listen();
                break;
            default: Assert.Fail($"Nobody here knows how to do {asked}"); break;
        }
    }

    /// Uses a thing, after others that give what it costs.
    void Use(int thing)
    {
        foreach (var (item, amount) in player.QuestItems.GetObjectState(OnMap(thing))!.Cost.Each)
            while (player.Purse.GetItemAmount(item) < amount)
                if (item == Reward.EnergyId)
                    player.Start(M3FinishMissionTransaction.Create(Level, 5, true, 0, 0, [], "win", []));
                else
                    Use(WhoGives(item));
        player.Start(UseItemTransaction.Create(thing, MapItemType.QuestItem));
        Listen();
    }

    int WhoGives(int item) => Library.MapItems.EachItem.First(thing => player.QuestItems.GetOrCreateObject(OnMap(thing.Id)) is { IsDeleted: false } there
        && Library.MapItems[thing.Id, there.State]?.Reward.AllItemIds.Contains(item) == true).Id;

    void Listen() => Listen([.. player.Watch()]);

    /// Scenes are watched to their end: only then they are saved.
    void Listen(ActionDataBase[] seen)
    {
        heard.AddRange(seen.OfType<TalkDialogActionData>().SelectMany(talk => talk.DialogIds));
        foreach (var scene in seen.OfType<ActionsContainerActionData>())
            player.Start(ActionsContainerTransaction.Create(scene.LibId, ActionsContainerStatus.Completed));
    }
}
