using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// The timed events that the player takes part in, and how far they have come.
public interface IEventsModel
{
    List<int> GetAllInstances();
    bool ContainsInstanceInSave(int instanceId);

    /// What the player is shown: a level that the game was left in already counts as lost.
    int ReadVisualProgress(int instanceId);

    /// What is stored.
    int ReadLogicProgress(int instanceId);

    /// The step that a progress has reached.
    LibEventStep GetStepByProgress(int typeId, int progress);
    LibEventStep? GetStepByIndex(int typeId, int index);
    LibEventStep GetVisualStepForInstance(LibEventInstance instance);

    /// The last change of progress, for the windows after a level.
    ProgressInfo? GetWinResult();

    /// The player has played an event of this type before.
    bool ContainsType(int typeId);

    // For transactions only.

    /// The instance must be new.
    void WriteInstance(int instanceId, int progress);
    void EraseInstance(int instanceId);

    /// The instance must be there.
    void WriteProgress(int instanceId, int progress);
    void SetWinResult(ProgressInfo result);
    void WriteType(int typeId);
}
