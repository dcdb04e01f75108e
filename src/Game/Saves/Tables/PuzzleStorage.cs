using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

public enum PuzzleState { Locked = 0, Unlocked = 1, Active = 2, Correct = 3, Finished = 4 }

public readonly record struct PuzzleId(int GameLevel, int UID)
{
    public static PuzzleId Create(int gameLevel, int uid) => new(gameLevel, uid);
}

public record struct PuzzleData
{
    public int DbId; // of the row it was loaded from; 0 for a new one
    public int UID; // of the map object that holds the puzzle
    public int GameLevel;
    public bool IsActive;
    public List<PuzzlePartData> Parts; // in the order of the puzzle on the map

    public PuzzleData(PuzzleId id, bool isActive)
    {
        GameLevel = id.GameLevel;
        UID = id.UID;
        IsActive = isActive;
        Parts = [];
    }
}

public record struct PuzzlePartData
{
    public int DbId;
    public int PuzzleId; // the row of the puzzle
    public PuzzleState PartState;
    public int IconState;
    public int PartSteps;
}

/// The mini puzzles of the map. Two tables lie behind one mirror: parts are found by their place in the
/// list, since the map writes a puzzle from scratch each time; the order of their ids keeps that place.
public sealed class PuzzleStorage(Storage storage) : BaseModelStorage(storage)
{
    readonly LocalDictionary<PuzzleId, PuzzleData> localData = new(storage.Undo);

    public LocalDictionary<PuzzleId, PuzzleData> puzzles => localData;

    public override void Fill()
    {
        if (!Flush())
            return; // the mirror is newer than what could be read
        localData.OnChanged -= Changed;
        localData.Clear();
        foreach (var stored in Read())
            if (!localData.TryAdd(KeyOf(stored), stored))
                Log.Error($"[DB] Two stored puzzles on object {stored.UID} of level {stored.GameLevel}; the first one counts");
        storage.RegisterStorage(this);
        localData.OnChanged += Changed;
        GetTableType = typeof(Puzzle);
    }

    protected internal override void Commit()
    {
        var found = new HashSet<PuzzleId>();
        foreach (var stored in Read())
            if (!localData.TryGetValue(KeyOf(stored), out var puzzle))
                Delete(stored);
            else if (found.Add(KeyOf(stored)))
                Update(stored, puzzle);
        foreach (var (key, puzzle) in localData)
            if (!found.Contains(key))
                Insert(key, puzzle);
    }

    List<PuzzleData> Read()
    {
        var puzzles = new List<PuzzleData>();
        var parts = new Dictionary<int, List<PuzzlePartData>>();
        foreach (var row in storage.GetAllValues<Puzzle>())
        {
            puzzles.Add(new(new(row.levelId, row.mapObjId), row.isActive > 0) { DbId = row.id });
            parts[row.id] = puzzles[^1].Parts;
        }
        foreach (var row in storage.GetAllValues<PuzzlePart>())
            if (parts.TryGetValue(row.puzzleId, out var list))
                list.Add(new()
                {
                    DbId = row.id, PuzzleId = row.puzzleId,
                    PartState = (PuzzleState)row.partState, IconState = row.iconState, PartSteps = row.partSteps,
                });
            else
                Log.Error($"[DB] A part of a puzzle that isn't stored is left alone: {row}");
        return puzzles;
    }

    void Delete(PuzzleData stored)
    {
        foreach (var part in stored.Parts)
            storage.Delete(ToRow(part, part.DbId, stored.DbId));
        storage.Delete(ToRow(KeyOf(stored), stored, stored.DbId));
    }

    void Update(PuzzleData stored, PuzzleData puzzle)
    {
        if (stored.Parts.Count != puzzle.Parts.Count)
        {
            // The puzzle has other parts than before: written anew, so that none is forgotten and it is said once.
            Log.Error($"PuzzleStorage, no equal row.Parts: {stored.Parts.Count} and local.Parts: {puzzle.Parts.Count}");
            Delete(stored);
            Insert(KeyOf(stored), puzzle);
            return;
        }
        if (stored.IsActive != puzzle.IsActive)
            storage.Update(ToRow(KeyOf(stored), puzzle, stored.DbId));
        for (var i = 0; i < puzzle.Parts.Count; i++)
        {
            var (old, part) = (stored.Parts[i], puzzle.Parts[i]);
            if ((old.PartState, old.IconState, old.PartSteps) != (part.PartState, part.IconState, part.PartSteps))
                storage.Update(ToRow(part, old.DbId, stored.DbId));
        }
    }

    void Insert(PuzzleId key, PuzzleData puzzle)
    {
        var row = ToRow(key, puzzle, 0);
        storage.StorageLog($"[DB Insert] {row}");
        storage.Insert(row);
        for (var i = 0; i < puzzle.Parts.Count; i++)
        {
            var part = ToRow(puzzle.Parts[i], 0, row.id);
            storage.StorageLog($"[DB Insert] {part}");
            storage.Insert(part);
            puzzle.Parts[i] = puzzle.Parts[i] with { DbId = part.id, PuzzleId = row.id };
        }
    }

    static PuzzleId KeyOf(PuzzleData puzzle) => new(puzzle.GameLevel, puzzle.UID);

    static Puzzle ToRow(PuzzleId key, PuzzleData puzzle, int id) => new()
    {
        id = id, mapObjId = key.UID, levelId = key.GameLevel, isActive = puzzle.IsActive ? 1 : 0,
    };

    static PuzzlePart ToRow(PuzzlePartData part, int id, int puzzleId) => new()
    {
        id = id, puzzleId = puzzleId, iconState = part.IconState, partState = (int)part.PartState, partSteps = part.PartSteps,
    };
}
