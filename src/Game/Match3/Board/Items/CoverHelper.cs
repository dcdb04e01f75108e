using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What lies over an item: chain, ice, sand and mist.
static class CoverHelper
{
    /// Then a hit takes the mist, and the item is nobody's target. TopEffectSystem decides it, for all who ask.
    public static bool IsUnderMist(World world, Entity item) => world.Has<ObstacleCollectBlockComponent>(item);

    /// Ice and chains match in the colour of what they cover; over a bomb they have none and never match.
    /// Whoever looks for what collects itself, such as a pearl, finds it under any cover.
    public static void TakeOver(Board board, Entity cover, Entity below)
    {
        if (board.World.Has<ItemMatchingComponent>(cover) && board.ItemTypes.ColourOf(board.World, below) is { } colour)
            board.World.Add(cover, colour);
        if (board.World.Has<AutoCollectComponent>(below))
            foreach (var kind in board.Kinds.All)
                if (kind.Type is { } type && kind.Traits.Contains(ItemTraits.CollectsItself) && board.World.Has(below, type))
                    board.World.Add(cover, type);
    }
}
