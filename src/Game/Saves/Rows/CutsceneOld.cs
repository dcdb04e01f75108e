using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// Whether a cut-scene was seen.
public sealed class CutsceneOld : ISQLDumper
{
    public int id { get; set; }
    public int status { get; set; } // a CutsceneStatusOld

    public string ToDump() => Invariant($"{id}, {status} ");
    public override string ToString() => Invariant($"[CutsceneOld: Id={id},  Status = {(CutsceneStatusOld)status} ]");
}
