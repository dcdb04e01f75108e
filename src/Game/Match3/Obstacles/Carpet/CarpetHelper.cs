/*
 * Puts the level's carpet on its places. Load marks each listed place with CarpetComponent and
 * calls Show, which fetches a pooled carpet view for the cell's centre.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

static class CarpetHelper
{
    /// What the level starts with.
    public static void Load(Board board, LevelXml level)
    {
        foreach (var effect in level.LevelFieldEffects)
            if (effect.ItemType == VisualTags.Carpet && board.Places[new(effect.PosX, effect.PosY)] is { IsNull: false } place
                && !board.World.Has<CarpetComponent>(place))
            {
                // Added before the view is fetched, so a second entry for the same cell fails the
                // check above and brings no second view.
                board.World.Add<CarpetComponent>(place);
                Show(board, place);
            }
    }

    /// Null when nobody draws the board.
    public static ICarpetView? Show(Board board, Entity place)
    {
        var centre = board.Positions.GetCellCenterPosition(board.World.Get<PositionComponent>(place).Position, 0);
        return board.Views.Items.GetItemFromPool(VisualTags.Carpet, centre, place, 0)?.ViewStrategy as ICarpetView;
    }
}
