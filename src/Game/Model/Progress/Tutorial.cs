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

    /// The one that is running, else the first that may start now at this label.
    TutorialData CheckStart(CommonCheckerFactory checkerFactory, string? label, int episode);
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

    public TutorialData CheckStart(CommonCheckerFactory checkerFactory, string? label, int episode)
    {
        var current = GetCurrentTutorial();
        if (current.Id >= 1)
            return current;
        var checker = checkerFactory.Create(VisitorFlags.All);
        foreach (var tutorial in libTutorial.EachItem)
            if (IsFor(tutorial, label ?? "", episode) && tutorial.Requirements?.Meets(checker) != false)
                return new(tutorial.Id, tutorial.AssetName);
        return default;
    }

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
