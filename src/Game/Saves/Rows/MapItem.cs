using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// The state of an object that stands on an exploration level; each kind has a table of its own.
public abstract class MapItem : ISQLDumper
{
    public int id { get; set; }
    public int mapobjId { get; set; }
    public int levelId { get; set; }
    public int libId { get; set; }
    public int state { get; set; }
    public int isDeleted { get; set; }

    public string ToDump() => Invariant($"{id}, {mapobjId},  {levelId} , {libId},  {state}, {isDeleted}");
    public abstract override string ToString();
}

[AutoKey]
public sealed class QuestItem : MapItem
{
    public override string ToString() =>
        Invariant($"[QuestItem: id = {id}, mapId={mapobjId},  levelId = {levelId} ] state = {state} isDeleted = {isDeleted}");
}

[AutoKey]
public sealed class QuestDecorItem : MapItem
{
    public override string ToString() =>
        Invariant($"[QuestDecor: mapId={mapobjId},  levelId = {levelId} ] state = {state} isDeleted = {isDeleted}");
}

[AutoKey]
public sealed class SimpleItem : MapItem
{
    public override string ToString() =>
        Invariant($"[SimpleItem: , id= {id}, mapId={mapobjId},  levelId = {levelId} ] state = {state} isDeleted = {isDeleted}");
}
