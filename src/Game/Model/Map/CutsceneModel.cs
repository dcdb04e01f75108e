using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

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

public sealed class CutsceneModel(Storage storage) : BaseModel, ICutscene
{
    readonly CutsceneOldStorage storage = new(storage);

    public event Action<int>? OnCutsceneStarted;
    public event Action<int>? OnCutsceneCompleted;

    public override void Init() => storage.Fill();

    public void Start(int id)
    {
        storage.scenes[id] = CutsceneStatusOld.Started;
        OnCutsceneStarted.Tell(id);
    }

    public void Complete(int id)
    {
        storage.scenes[id] = CutsceneStatusOld.Completed;
        OnCutsceneCompleted.Tell(id);
    }

    public CutsceneStatusOld GetCutsceneStatus(int id) => storage.scenes.TryGetValue(id, out var status) ? status : CutsceneStatusOld.Unseen;

    public bool TryGetStartedCutscene(out int id)
    {
        id = 0;
        var isFound = false;
        foreach (var (scene, status) in storage.scenes)
            if (status == CutsceneStatusOld.Started)
                (id, isFound) = (scene, true);
        return isFound;
    }
}
