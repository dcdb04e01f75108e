using Cloudlift.Game.DataModel;

namespace Cloudlift.Game.Model;

/// Which scenes of the story the player has seen.
public interface ICutsceneGlobal
{
    event Action<int>? OnCutsceneStarted;
    event Action<int>? OnCutsceneCompleted;

    CutsceneStatusOld GetCutsceneStatus(int id);

    /// Of several, the last.
    bool TryGetStartedCutscene(out int id);
}

public interface ICutscene : ICutsceneGlobal
{
    void Start(int id);
    void Complete(int id);
}
