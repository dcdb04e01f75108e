using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;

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

public sealed class EntryPoints(Storage storage) : BaseModel, IEntryPoints
{
    readonly EntryPointStorage storage = new(storage);

    public event Action<EntryPointData>? OnEntryChanged;

    public override void Init() => storage.Fill();

    public EntryPointData? this[EntryPointId id] => storage.items.TryGetValue(id, out var data) ? data : null;
    public bool IsUnlocked(int gameLevel, string uid) => this[new(gameLevel, uid)] is { State: EntryStatus.Unlocked };
    public bool IsOpen(int gameLevel, string uid) => this[new(gameLevel, uid)] is { State: > EntryStatus.Hidden };
    public IEnumerable<KeyValuePair<EntryPointId, EntryPointData>> Each => storage.items;

    public void SetState(EntryPointId id, EntryStatus status)
    {
        var data = Open(id, status);
        OnEntryChanged.Tell(data);
    }

    public void InitState(EntryPointId id, EntryStatus status) => Open(id, status);

    EntryPointData Open(EntryPointId id, EntryStatus status)
    {
        var data = this[id] ?? new(id);
        if (status < data.State)
        {
            Log.Error($"Entry point {id.GameLevel}:{id.UID} invalid transition {data.State} >> {status} ignored, check your configs!");
            return data;
        }
        return storage.items[id] = data with { State = status };
    }
}
