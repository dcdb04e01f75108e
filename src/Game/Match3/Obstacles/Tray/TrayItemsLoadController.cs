using System.Numerics;

namespace Cloudlift.Game.Match3;

/// The trays with the colours of their berries.
static class TrayItemsLoadController
{
    public static void ConvertTrayItems(Board board, LevelXml level)
    {
        foreach (var scheme in level.TrayItems)
        {
            var colours = 0;
            foreach (var part in scheme.TrayParts)
                colours |= TrayHelper.GetColour(part);
            // There is no room for more.
            while (BitOperations.PopCount((uint)colours) > TrayHelper.Sockets)
                colours &= ~(1 << BitOperations.Log2((uint)colours));
            board.World.Add(board.Factory.CreateItem(VisualTags.Tray, new Cell(scheme.PosX, scheme.PosY), 0), new DoubleItemCoreComponent(colours));
        }
    }
}
