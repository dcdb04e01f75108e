using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// One part of a mini puzzle; the order of the ids is the order of the parts.
[AutoKey]
public sealed class PuzzlePart : ISQLDumper
{
    public int id { get; set; }
    public int puzzleId { get; set; }
    public int iconState { get; set; }
    public int partState { get; set; } // a PuzzleState
    public int partSteps { get; set; }

    public string ToDump() => Invariant($"{id}, {puzzleId}, {iconState}, {partState}, {partSteps}");
    public override string ToString() => Invariant(
        $"[Puzzle part info] id = {id}, puzzleId = {puzzleId},  iconState = {iconState} partState = {partState}, partSteps = {partSteps}");
}
