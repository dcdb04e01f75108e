using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Booster id to the time at which it ends.
public sealed class TimeBoosterStorage(Storage storage) : DictionaryStorage<TimeBooster, int, long>(storage)
{
    public LocalDictionary<int, long> scenes => localData;

    protected override int KeyOf(TimeBooster row) => row.id;
    protected override long ToEntry(TimeBooster row) => row.endTimeTs;
    protected override TimeBooster ToRow(int id, long endTime) => new() { id = id, endTimeTs = endTime };
}
