using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// The tasks of active quests that have ended. Emptied together with the quests.
public sealed class CompletedTaskStorage(Storage storage) : ListStorage<CompletedTask, int, int>(storage)
{
    public LocalList<int> tasks => localData;

    protected override int KeyOf(CompletedTask row) => row.id;
    protected override int KeyOf(int id) => id;
    protected override int ToEntry(CompletedTask row) => row.id;
    protected override CompletedTask ToRow(int key, int id) => new() { id = id };
}
