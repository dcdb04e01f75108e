using Cloudlift.Game.Saves.Rows;
using static System.FormattableString;

namespace Cloudlift.Game.Saves;

/// An object of an exploration level.
public readonly record struct ObjectId(int Id, int LevelId)
{
    public override string ToString() => Invariant($"[objectId] mapId={Id},  levelId = {LevelId}");
}

public record struct MapObject
{
    public int Id;
    public int LevelId;
    public uint LibId;
    public int State;
    public bool IsDeleted;
    public int dbId; // of the row it was loaded from; 0 for a new one

    public MapObject(ObjectId id, uint libId)
    {
        Id = id.Id;
        LevelId = id.LevelId;
        LibId = libId;
    }

    internal MapObject(MapItem row)
    {
        Id = row.mapobjId;
        LevelId = row.levelId;
        LibId = (uint)row.libId;
        State = row.state;
        IsDeleted = row.isDeleted > 0;
        dbId = row.id;
    }

    public readonly bool IsValid => Id != 0 && LevelId != 0 && LibId != 0 && State >= 0;

    public override readonly string ToString() => Invariant($"{Id} => libId: {LibId}  level: {LevelId} state: {State} del: {IsDeleted}");
}

/// The states of the objects of all exploration levels, for one kind of object.
/// An object marked as deleted keeps its row; only a removed entry deletes it.
public abstract class MapItemStorage<TRow>(Storage storage) : DictionaryStorage<TRow, ObjectId, MapObject>(storage)
    where TRow : MapItem, new()
{
    public LocalDictionary<ObjectId, MapObject> items => localData;

    protected override bool LogsDeletes => true;

    protected override ObjectId KeyOf(TRow row) => new(row.mapobjId, row.levelId);

    protected override MapObject ToEntry(TRow row) => new(row);

    protected override bool IsEqual(TRow row, MapObject item) =>
        item.LibId == row.libId && item.State == row.state && item.IsDeleted == row.isDeleted > 0;

    protected override TRow ToRow(ObjectId key, MapObject item) => new()
    {
        mapobjId = key.Id,
        levelId = key.LevelId,
        libId = (int)item.LibId,
        state = item.State,
        isDeleted = item.IsDeleted ? 1 : 0,
    };
}

public sealed class QuestItemStorage(Storage storage) : MapItemStorage<QuestItem>(storage);
public sealed class QuestDecorItemStorage(Storage storage) : MapItemStorage<QuestDecorItem>(storage);
public sealed class SimpleItemStorage(Storage storage) : MapItemStorage<SimpleItem>(storage);
