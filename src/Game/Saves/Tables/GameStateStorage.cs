/*
 * Keeps a single flag as a dictionary with one entry, so that the shared table code can load and
 * store it.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Whether the game was left inside a match-3 level.
public sealed class GameStateStorage(Storage storage) : DictionaryStorage<GameState, int, bool>(storage)
{
    const int OnlyRow = 0;

    public bool Contains() => localData.ContainsKey(OnlyRow);

    public void Add() => localData.Add(OnlyRow, false);

    /// <summary>
    /// Reading can change the mirror: a missing entry is added as false, and the next commit
    /// inserts its row.
    /// </summary>
    public bool ReadIsInMatch3()
    {
        if (!Contains())
            Add();
        return localData[OnlyRow];
    }

    public void SetIsInMatch3(bool isInMatch3) => localData[OnlyRow] = isInMatch3;

    protected override bool LogsInserts => false;

    protected override int KeyOf(GameState row) => row.id;
    protected override bool ToEntry(GameState row) => row.isInMatch3 != 0;
    protected override GameState ToRow(int id, bool isInMatch3) => new() { id = id, isInMatch3 = isInMatch3 ? 1 : 0 };
}
