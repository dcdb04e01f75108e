/*
 * Creates an item for each blocker entry of the level, with its layers and the id of its fresco.
 */
namespace Cloudlift.Game.Match3;

/// What covers the frescos.
static class FrescoBlockersLoadController
{
    public static void ConvertFrescoBlockerItems(Board board, LevelXml level)
    {
        foreach (var scheme in level.FrescoBlocker)
        {
            var blocker = board.Factory.CreateItem(scheme.ItemType, new Cell(scheme.PosX, scheme.PosY), scheme.Layer);
            board.World.Add(blocker, new FrescoBlockerItemComponent(scheme.Id));
            // Only ids above 0 get this mark, and FrescoGoalSystem overlooks blockers without it.
            if (scheme.Id > 0)
                board.World.Add(blocker, new FrescoBlockerUsedComponent());
            board.Views[blocker].SetLayerIcon(scheme.Layer);
        }
    }
}
