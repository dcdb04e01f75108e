/*
 * Turns the gift boxes of a level into one entity per box and one GiftBoxDropComponent entity per
 * accepted gift, which GiftBoxDropSystem later throws out. A level without boxes creates neither
 * entities nor the inited marker.
 */
namespace Cloudlift.Game.Match3;

/// The gift boxes and, as entities of their own, what is in them.
static class GiftBoxLoadController
{
    public static void ConvertGiftBoxItems(Board board, LevelXml level)
    {
        if (level.GiftBoxes.Count == 0)
            return;
        board.InitFlags.AddToCollection<PresetGiftBoxesInited>();
        foreach (var scheme in level.GiftBoxes)
        {
            var box = board.Factory.CreateItem(scheme.ItemType, new Cell(scheme.PosX, scheme.PosY), scheme.Layer);
            foreach (var gift in scheme.GiftBoxDrop)
                if (GiftBoxSheet.Holds(board.Kinds.Of(gift.ItemType)))
                {
                    // The radius is at least 1, so an Area of 0 still reaches 1.
                    board.World.Create(new GiftBoxDropComponent(box, Math.Max(1, scheme.Area), gift.AmountMin, gift.AmountMax, gift.ItemType));
                    board.Factory.RegisterGroup(gift.ItemType);
                }
        }
        board.World.Create(new PresetGiftBoxesInited());
    }
}
