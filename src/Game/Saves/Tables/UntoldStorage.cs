using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// What the player is still to be told, by its place in the story. Emptied together with the quests.
public sealed class UntoldStorage(Storage storage) : DictionaryStorage<Untold, int, (int Type, string Content)>(storage)
{
    public LocalDictionary<int, (int Type, string Content)> parts => localData;

    protected override int KeyOf(Untold row) => row.id;
    protected override (int, string) ToEntry(Untold row) => (row.type, row.content ?? "");
    protected override Untold ToRow(int id, (int Type, string Content) part) => new() { id = id, type = part.Type, content = part.Content };
}
