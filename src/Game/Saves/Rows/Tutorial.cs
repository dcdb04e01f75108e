using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// How far a tutorial has come.
public sealed class Tutorial : ISQLDumper
{
    public int id { get; set; }
    public int state { get; set; } // a TutorialState
    public string? assetName { get; set; }

    public string ToDump() => Invariant($"{id}, {state}, {SqlText.Quote(assetName)}");
    public override string ToString() => Invariant($"[Tutorial: id={id}]  state = {state}, assetName = {assetName}");
}
