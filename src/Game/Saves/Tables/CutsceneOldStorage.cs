/*
 * Turns rows into dictionary entries and back for the base class, which loads them in Fill and, at
 * a commit, updates the rows whose status differs.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Cut-scene id to whether it was seen.
public sealed class CutsceneOldStorage(Storage storage) : DictionaryStorage<CutsceneOld, int, CutsceneStatusOld>(storage)
{
    public LocalDictionary<int, CutsceneStatusOld> scenes => localData;

    protected override int KeyOf(CutsceneOld row) => row.id;
    protected override CutsceneStatusOld ToEntry(CutsceneOld row) => (CutsceneStatusOld)row.status;
    protected override CutsceneOld ToRow(int id, CutsceneStatusOld status) => new() { id = id, status = (int)status };
}
