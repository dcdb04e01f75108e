using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// How far the player has come in an instance of a timed event.
public sealed class Events : ISQLDumper
{
    public int id { get; set; }
    public int progress { get; set; }

    public string ToDump() => Invariant($"{id},{progress}");
    public override string ToString() => Invariant($"[Event: Id={id}, Progress {progress}]");
}
