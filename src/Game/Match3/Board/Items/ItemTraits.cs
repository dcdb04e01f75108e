using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Short names for what sheets say about their kinds.
static class ItemTraits
{
    // ---- Classes

    public static readonly ComponentType
        Colour = Of<SimpleItemComponent>(),
        Bomb = Of<BombTypeComponent>(),
        Obstacle = Of<ObstacleItemComponent>(),
        /// Covers the item of its cell.
        Effect = Of<EffectItemComponent>(),
        /// Covers the whole cell.
        TopEffect = Of<FieldTopEffectComponent>(),
        Complex = Of<ComplexItemComponent>();

    // ---- What may be done with it

    public static readonly ComponentType
        Collectable = Of<ItemCollectableComponent>(),
        Explodes = Of<BombTypeComponent>(),
        Matching = Of<ItemMatchingComponent>(),
        Movable = Of<ItemMovableComponent>(),
        Swipeable = Of<ItemSwipeableComponent>(),
        Tappable = Of<ItemDoubleClickableComponent>(),
        FliesToGoal = Of<GoalFlyComponent>(),
        /// As soon as nothing covers it.
        CollectsItself = Of<AutoCollectComponent>(),
        /// No carpet gets under it.
        StopsCarpet = Of<CarpetBlockerComponent>(),
        /// Carpet does not spread from it.
        OutOfCarpet = Of<CarpetBlockComponent>();

    // ---- What hurts it, from its own cell and the four beside it. Bombs hurt all that can be collected.

    public static readonly ComponentType
        HurtByMatches = Of<MatchingAreaReact>(),
        /// By what a colour bomb takes.
        HurtByRainbow = Of<RainbowTargetAreaReact>(),
        /// By colours and bombs that an explosion or a booster takes.
        HurtByExplosions = Of<SimpleAreaReact>();

    /// For large kinds: their parts take the hits, and look after the block tags themselves.
    public static ComponentType[] HitThroughParts => [Of<DelayedDamageBlockComponent>(), Of<RainbowReactionBlockComponent>(), Of<RestoreBlockComponent>()];

    /// Carpet gets under a thin cover only.
    public static void StopsCarpetWithSeveralLayers(Board board, Entity cover, int layer)
    {
        if (layer >= 1)
            board.World.Add<CarpetBlockerComponent>(cover);
    }
}
