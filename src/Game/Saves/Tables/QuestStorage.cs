using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Quest id to its status.
public sealed class QuestStorage(Storage storage) : DictionaryStorage<Quest, int, int>(storage)
{
    public LocalDictionary<int, int> quests => localData;

    /// Drops every quest, in the table too.
    public void Clear()
    {
        localData.Clear();
        Flush();
    }

    protected override int KeyOf(Quest row) => row.id;
    protected override int ToEntry(Quest row) => row.status;
    protected override Quest ToRow(int id, int status) => new() { id = id, status = status };
}
