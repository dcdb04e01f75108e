using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// A task of an active quest whose end was reached: it must not end a second time.
public sealed class CompletedTask : ISQLDumper
{
    public int id { get; set; }

    public string ToDump() => Invariant($"{id}");
    public override string ToString() => Invariant($"[CompletedTask: Id={id}]");
}
