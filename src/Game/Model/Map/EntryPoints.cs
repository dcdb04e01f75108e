using Cloudlift.Game.DataModel;

namespace Cloudlift.Game.Model;

/// The places by which exploration levels are entered. They only ever open further.
public interface IEntryPoints
{
    /// After every SetState, also one that was refused: it carries what holds now.
    event Action<EntryPointData>? OnEntryChanged;

    /// None for a place that nobody has touched.
    EntryPointData? this[EntryPointId id] { get; }

    bool IsUnlocked(int gameLevel, string uid);

    /// Or unlocked.
    bool IsOpen(int gameLevel, string uid);
    IEnumerable<KeyValuePair<EntryPointId, EntryPointData>> Each { get; }

    void SetState(EntryPointId id, EntryStatus status);

    /// What the map begins with, without an event.
    void InitState(EntryPointId id, EntryStatus status);
}
