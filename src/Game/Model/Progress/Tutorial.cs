using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// A tutorial to run: its id and its script.
public readonly record struct TutorialData(int Id, string? AssetName)
{
    public bool IsValid => Id >= 1 && AssetName != "";
}

/// Which lessons of the map the player has had.
public interface ITutorial
{
    /// The one that is running; an empty record when none is.
    TutorialData GetCurrentTutorial();

    /// The one that is running, else the first that may start now at this label. One about a window waits for it, and keeps no other waiting.
    TutorialData CheckStart(CommonCheckerFactory checkerFactory, string? label, int episode, IReadOnlySet<int>? except = null);
    bool IsCompleted(int id);
}

/// For transactions only.
public interface ITutorialInternal : ITutorial
{
    /// Starts a new tutorial in this state, or moves a running one on. A finished one stays finished.
    void RaiseTutorialState(int id, TutorialState state);

    /// An empty record for one that never started.
    InternalTutorialData GetData(int id);
    void CompleteTutorial(int id);
}

public sealed class Tutorial(Storage storage) : BaseModel, ITutorialInternal
{
    [Inject] readonly LibTutorial libTutorial = null!;

    readonly TutorialStorage storage = new(storage);

    LocalDictionary<int, InternalTutorialData> Tutorials => storage.items;

    public override void Init() => storage.Fill();

    public TutorialData GetCurrentTutorial()
    {
        foreach (var (_, tutorial) in Tutorials)
            if (tutorial.State == TutorialState.Started)
                return new(tutorial.Id, tutorial.AssetName);
        return default;
    }

    public TutorialData CheckStart(CommonCheckerFactory checkerFactory, string? label, int episode, IReadOnlySet<int>? except = null)
    {
        foreach (var (id, tutorial) in Tutorials)
            if (tutorial.State == TutorialState.Started && id >= 1 && except?.Contains(id) != true && MayGoOn(libTutorial[id].Label ?? "", label ?? ""))
                return new(id, tutorial.AssetName);
        var checker = checkerFactory.Create(VisitorFlags.All);
        foreach (var tutorial in libTutorial.EachItem)
            if (except?.Contains(tutorial.Id) != true && IsFor(tutorial, label ?? "", episode) && tutorial.Requirements?.Meets(checker) != false)
                return new(tutorial.Id, tutorial.AssetName);
        return default;
    }

    /// What is about a window can only be told there, and there nothing else.
    static bool MayGoOn(string own, string now) =>
        own.EndsWith("_Open", StringComparison.Ordinal) || now.EndsWith("_Open", StringComparison.Ordinal) ? own == now : true;

    bool IsFor(TutorLibItem tutorial, string label, int episode) =>
        tutorial.Id >= 1 && (tutorial.EpisodeId <= 0 || tutorial.EpisodeId == episode)
        && !Tutorials.ContainsKey(tutorial.Id) && (tutorial.Label ?? "") == label;

    public bool IsCompleted(int id) => GetData(id).State == TutorialState.Finished;

    public InternalTutorialData GetData(int id) => Tutorials.TryGetValue(id, out var data) ? data : default;

    public void RaiseTutorialState(int id, TutorialState state)
    {
        if (!Tutorials.TryGetValue(id, out var data))
            Begin(id, state);
        else if (data is { Id: not 0, State: TutorialState.Started })
            Tutorials[id] = data with { State = state };
    }

    public void CompleteTutorial(int id)
    {
        if (Tutorials.TryGetValue(id, out var data))
            Tutorials[id] = data with { State = TutorialState.Finished };
        else
            Begin(id, TutorialState.Finished);
    }

    void Begin(int id, TutorialState state) =>
        Tutorials.Add(id, new() { Id = libTutorial[id].Id, State = state, AssetName = libTutorial[id].AssetName });
}
