/*
 * Hides the dictionary behind methods that tell a new instance from a known one: SetEvent starts
 * it, SetProgress moves it on, EraseInstance ends it. These change only the mirror; the table
 * follows at the next commit.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// The progress of each instance of a timed event that the player takes part in.
public sealed class EventsStorage(Storage storage) : DictionaryStorage<Events, int, int>(storage)
{
    /// <summary>
    /// A copy, so the caller can erase instances while going through it.
    /// </summary>
    public List<int> GetAllInstances() => [.. localData.Keys];

    public bool Contains(int instance) => localData.ContainsKey(instance);

    public int ReadProgress(int instance)
    {
        if (localData.TryGetValue(instance, out var progress))
            return progress;
        // A missing instance gives 0, just like one without progress; Contains tells them apart.
        Log.Error($"[{nameof(EventsStorage)}.{nameof(ReadProgress)}] couldn't find progress for event with id {instance}");
        return 0;
    }

    /// The instance must be there.
    public void SetProgress(int instance, int progress) =>
        localData[Contains(instance) ? instance : throw new KeyNotFoundException($"No event with id {instance} is stored")] = progress;

    /// The instance must be new.
    public void SetEvent(int instance, int progress) => localData.Add(instance, progress);

    public void EraseInstance(int instance) => localData.Remove(instance);

    protected override bool LogsInserts => false;

    protected override int KeyOf(Events row) => row.id;
    protected override int ToEntry(Events row) => row.progress;
    protected override Events ToRow(int id, int progress) => new() { id = id, progress = progress };
}
