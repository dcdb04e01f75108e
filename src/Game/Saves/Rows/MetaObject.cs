using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// The state of a large building of the map.
public sealed class MetaObject : ISQLDumper
{
    public int id { get; set; }
    public int libId { get; set; }
    public int state { get; set; }

    public string ToDump() => Invariant($"{id}, {libId}, {state}");
    public override string ToString() => Invariant($"[MetaObject: id={id},  lidId={libId}] state = {state}");
}
