using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A mini puzzle that stands on a map object.
[AutoKey]
public sealed class Puzzle : ISQLDumper
{
    public int id { get; set; }
    public int mapObjId { get; set; }
    public int levelId { get; set; }
    public int isActive { get; set; }

    public string ToDump() => Invariant($"{id}, '{mapObjId}', {levelId}, {isActive}");
    public override string ToString() => Invariant($"[Puzzle info] id = {id}, mapId = {mapObjId},  levelId = {levelId} isActive = {isActive > 0}");
}
