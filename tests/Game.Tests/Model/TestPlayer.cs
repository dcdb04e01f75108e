using System.Text;
using System.Text.Json.Nodes;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Startup;
using Cloudlift.Checks;

namespace Cloudlift.Game.Tests;

/// A player with a save of their own, on a small island of the test's making, where time passes only when told.
public sealed class TestPlayer : IDisposable
{
    public const int Wood = 31;
    public const int UnlimitedHearts = 40;

    const string Island = """
        {
            "item": [{"id": 3, "asset": "gold"}, {"id": 31, "asset": "wood", "chapter": 1}],
            "rule": {
                "hearts": {"capacity": 5, "timeCost": 1800},
                "timeBoosters": [{"itemId": 40, "time": 30}],
                "boostersMap": [{"infinityBoosterId": 40, "itemId": 4}]
            },
            "episode": [{"id": 1, "order": 1}, {"id": 2, "order": 2}],
            "gameLevels": [{"id": 11, "chapterId": 1, "isMain": 1}, {"id": 12, "chapterId": 1}, {"id": 21, "chapterId": 2, "isMain": 1}]
        }
        """;

    ReadOnlyMemory<byte> design;
    readonly SaveFolder folder = new();

    /// The tables given come beside those of the island, or in their place.
    public TestPlayer(string tables = "{}")
    {
        var document = JsonNode.Parse(Island)!.AsObject();
        foreach (var (name, table) in JsonNode.Parse(tables)!.AsObject())
            document[name] = table!.DeepClone();
        design = Encoding.UTF8.GetBytes(document.ToJsonString());
        Start();
    }

    TestPlayer(ReadOnlyMemory<byte> design)
    {
        this.design = design;
        Start();
    }

    /// A new player of the real story.
    public static TestPlayer OfTheStory() => new(LibrarySources.Join(Folder.Content()));

    /// ...as it was when it had only these quests.
    public static TestPlayer OfTheStory(Predicate<int> hasQuest)
    {
        var story = JsonNode.Parse(LibrarySources.Join(Folder.Content()))!.AsObject();
        foreach (var (table, quest) in new[] { ("quest", "id"), ("task", "questId") })
            story[table] = new JsonArray([.. story[table]!.AsArray().Where(record => hasQuest((int)record![quest]!)).Select(record => record!.DeepClone())]);
        return new(Encoding.UTF8.GetBytes(story.ToJsonString()));
    }

    /// Quits the game, and starts today's.
    public void Update()
    {
        design = LibrarySources.Join(Folder.Content());
        Restart();
    }

    public Container Process { get; private set; } = null!;
    public TestClock Clock { get; } = new();
    public Storage Storage => folder.Storage;

    public T Get<T>() where T : class => Process.Get<T>();

    public IGameInfo Info => Get<IGameInfo>();
    public IPayableMutable Purse => Get<IPayableMutable>();
    public IMapObjectInternal QuestItems => Get<IAllMapObjectsInternal>().GetMapObjectInternal(MapItemType.QuestItem)!;
    public IQuestControllerInternal Quests => Get<IQuestControllerInternal>();

    /// Quits the game and starts it again.
    public void Restart()
    {
        folder.Restart();
        Start();
    }

    /// The save as it would be if the game were killed now.
    public Storage AfterAKill() => folder.AfterAKill();

    void Start()
    {
        Process = new();
        Process.Bind(Storage);
        Process.Bind<TimeProvider>(Clock);
        Process.Bind(new Preferences());
        LibraryInstaller.Install(Process, folder.Data);
        ModelInstaller.Install(Process);
        Get<ILibraryController>().LoadLibrary(design); // after the model, as in the game
    }

    public void Dispose() => folder.Dispose();
}

public sealed class TestClock : TimeProvider
{
    public DateTimeOffset Now = new(2026, 5, 1, 12, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => Now;

    public void Pass(double seconds) => Now = Now.AddSeconds(seconds);
}
