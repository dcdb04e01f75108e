using Cloudlift.Game.DataModel;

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
