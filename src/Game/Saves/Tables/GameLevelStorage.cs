/*
 * Mirrors each level's position and zoom in the dictionary and keeps the current level beside it
 * in one field, which the table holds as a flag on that level's row. Load finds the field from the
 * flags; IsEqual and ToRow turn it back into them at a commit.
 */
using System.Numerics;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

public record struct LevelData
{
    public Vector3 position;
    public float zoom;
}

/// Exploration level id to where the character stands there; and which level is the current one.
public sealed class GameLevelStorage(Storage storage) : DictionaryStorage<GameLevel, int, LevelData>(storage)
{
    int currentId;

    public LocalDictionary<int, LevelData> levels => localData;

    /// 0 when the player hasn't been anywhere yet. A level without an entry isn't remembered.
    public int levelId
    {
        get => currentId;
        set
        {
            // The dictionary doesn't see this field change, so it is reported here. Going from 3
            // to 5 notes 3 for undo; a commit then clears the flag of row 3 and sets that of row
            // 5.
            Changed();
            NoteForUndo(currentId);
            currentId = value;
        }
    }

    void NoteForUndo(int before) => storage.Undo.Add(() => levelId = before);

    public bool IsCurrent(int level) => level == currentId;

    protected override void Load()
    {
        base.Load();
        // Sets the field, not the property: loading must neither count as a change nor be undone.
        currentId = 0;
        foreach (var row in rows)
            if (row.isCurrent == 1)
                currentId = row.id;
        // Levels are stored but none is flagged, so the separately stored number decides.
        if (currentId == 0 && localData.Count > 0)
            currentId = (int)storage.GetStoredLong(IntegerType.lastLevel);
    }

    protected override bool LogsInserts => false;

    protected override int KeyOf(GameLevel row) => row.id;

    protected override LevelData ToEntry(GameLevel row) => new() { position = new(row.x, row.y, row.z), zoom = row.zoom };

    /// <summary>
    /// Without the flag, a switch between levels whose positions stay the same would write nothing.
    /// </summary>
    protected override bool IsEqual(GameLevel row, LevelData level) =>
        ToEntry(row) == level && row.isCurrent == (IsCurrent(row.id) ? 1 : 0);

    protected override GameLevel ToRow(int id, LevelData level) => new()
    {
        id = id,
        x = level.position.X, y = level.position.Y, z = level.position.Z,
        zoom = level.zoom,
        isCurrent = IsCurrent(id) ? 1 : 0,
        npcId = "",
    };
}
