/*
 * Compares the cell below each mist effect with the cells of items that have just landed, and
 * shakes the view on a match.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Mist shivers when something lands right below it.
public sealed class MistAfterMoveAnimationSystem : BoardSystem
{
    Query landed = null!, mist = null!;

    protected override void Created()
    {
        RequireMainLoop();
        landed = Require<FieldItemComponent, PositionComponent, ItemAfterMoveComponent>();
        // Mist that is already being collected is left out, so it does not shake on its way out.
        mist = Require(Match.All<MistTopEffectComponent, FieldTopEffectComponent, PositionComponent>().None<CollectHandlerComponent, CollectQueueComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var effect in mist)
            if (HasMovingOut(World.Get<PositionComponent>(effect).Position + Cell.Down))
                Board.Views[effect].OnShake();
    }

    /// <summary>
    /// True when a landed item is on the cell, despite the name; an empty query gives false.
    /// </summary>
    bool HasMovingOut(Cell cell)
    {
        foreach (var item in landed)
            if (World.Get<PositionComponent>(item).Position == cell)
                return true;
        return false;
    }
}
