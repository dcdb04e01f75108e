using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// How far a scripted scene has come.
public sealed class ActionsContainers : ISQLDumper
{
    public int id { get; set; }
    public int status { get; set; } // an ActionsContainerStatus

    public string ToDump() => Invariant($"{id}, {status} ");
    public override string ToString() => Invariant($"[ActionsContainer: Id={id},  Status = {(ActionsContainerStatus)status} ]");
}
