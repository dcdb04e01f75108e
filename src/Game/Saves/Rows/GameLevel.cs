using static System.FormattableString;

namespace Cloudlift.Game.Saves.Rows;

/// Where the character stands on an exploration level, and how near the camera is.
public sealed class GameLevel : ISQLDumper
{
    public int id { get; set; }
    public float x { get; set; }
    public float y { get; set; }
    public float z { get; set; }
    public int isCurrent { get; set; } // 1 on one level only
    public float zoom { get; set; }
    public string? npcId { get; set; }

    public string ToDump() => Invariant(
        $"{id}, '{x}','{y}', '{z}', {isCurrent}, '{zoom}', {SqlText.Quote(npcId)} ");
    public override string ToString() => Invariant(
        $"[GameLevel: Id={id}, Position ({x}; {y}; {z}) Zoom {zoom}, isCurrent = {isCurrent}, npcId = {npcId} ]");
}
