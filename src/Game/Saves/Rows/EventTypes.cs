using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A type of timed event that the player has met.
public sealed class EventTypes : ISQLDumper
{
    public int id { get; set; }

    public string ToDump() => Invariant($"{id}");
    public override string ToString() => Invariant($"[EventType: Id={id}]");
}
