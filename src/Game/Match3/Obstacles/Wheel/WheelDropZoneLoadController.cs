namespace Cloudlift.Game.Match3;

/// Marks the places to which wheels prefer to throw their vases.
static class WheelDropZoneLoadController
{
    public static void ConvertWheelDropZone(Board board, LevelXml level)
    {
        foreach (var mark in level.WheelDropZone)
            board.World.Add(board.Places[new Cell(mark.PosX, mark.PosY)], new WheelDropZoneComponent());
    }
}
