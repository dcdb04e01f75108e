namespace Cloudlift.Game.Match3;

/// Pictures in the ground. Only the root piece of one is an item.
static class FrescoLoadController
{
    public static void ConvertFrescoItems(Board board, LevelXml level)
    {
        foreach (var piece in level.Fresco)
            if (piece.IsRoot)
                board.World.Add(board.Factory.CreateItem(piece.ItemType, new Cell(piece.PosX, piece.PosY), piece.Variant), new FrescoItemComponent(piece.Id));
    }
}
