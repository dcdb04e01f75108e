using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Match3;

/// The gift boxes and, as entities of their own, what is in them.
static class GiftBoxLoadController
{
    public static void ConvertGiftBoxItems(Board board, LevelXml level)
    {
        if (level.GiftBoxes.Count == 0)
            return;
        board.InitFlags.AddToCollection<PresetGiftBoxesInited>();
        var boxId = 0;
        foreach (var scheme in level.GiftBoxes)
        {
            var cell = new Cell(scheme.PosX, scheme.PosY);
            var id = new GiftBoxIdComponent(++boxId, scheme.Area);
            board.World.Add(board.Factory.CreateItem(scheme.ItemType, cell, scheme.Layer), id);
            foreach (var gift in scheme.GiftBoxDrop)
            {
                var drop = board.World.Create(new PositionComponent(cell), id, new GiftBoxDropComponent(gift.AmountMin, gift.AmountMax, (int)gift.ItemType));
                if (ItemKinds.Of(gift.ItemType).Group is not { } group)
                    continue;
                board.Factory.RegisterGroup(gift.ItemType);
                board.World.Add(drop, group);
            }
        }
        board.World.Create(new PresetGiftBoxesInited());
    }
}
