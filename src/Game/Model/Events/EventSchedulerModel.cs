using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Which timed events are on.
public interface IEventSchedulerModel
{
    event Action<LibEventInstance[]>? OnActiveEventListUpdate;

    /// As of the last update, by id.
    IReadOnlyList<LibEventInstance> GetActiveEventsList();
    void UpdateActiveEventsList();
}
