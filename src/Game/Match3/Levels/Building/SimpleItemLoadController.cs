namespace Cloudlift.Game.Match3.Levels;

/// The items and obstacles of the start.
static class SimpleItemLoadController
{
    public static void ConvertSimpleItems(Board board, LevelXml level)
    {
        board.InitFlags.AddToCollection<PresetItemsInited>();
        foreach (var item in level.LevelFieldItems)
        {
            // No colour suited this cell: it starts empty and is filled like any other.
            if (item.ItemType == VisualTags.None)
                continue;
            var cell = new Cell(item.PosX, item.PosY);
            var entity = board.Factory.CreateItem(item.ItemType, cell, item.Layer);
            if (board.Matrix.TryGetTileInfo(cell, out var tile))
                board.World.Add(entity, new BoosterSpawnFlagComponent((BoosterSpawnFlags)tile.Booster));
        }
        board.World.Create(new PresetItemsInited());
    }
}
