/*
 * Maps names to flags for the shared table code, with a null name read as an empty one.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Name to whether it is locked.
public sealed class LockValuesStorage(Storage storage) : DictionaryStorage<LockValues, string, bool>(storage)
{
    public LocalDictionary<string, bool> locks => localData;

    protected override string KeyOf(LockValues row) => row.name ?? "";
    /// <summary>
    /// A stored 2 also reads as true, so it equals a locked entry and isn't rewritten as 1.
    /// </summary>
    protected override bool ToEntry(LockValues row) => row.isLocked > 0;
    protected override LockValues ToRow(string name, bool isLocked) => new() { name = name, isLocked = isLocked ? 1 : 0 };
}
