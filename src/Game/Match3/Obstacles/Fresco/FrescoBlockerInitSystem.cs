/*
 * Runs through the fresco blockers a single time, after PresetInitFinished has appeared. Each view
 * is fixed at the centre of its cell and handed to the board's fixtures with that same position.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Puts the blockers over the frescos in their places and lets the pictures shimmer through.
public sealed class FrescoBlockerInitSystem : BoardSystem
{
    Query blockers = null!;
    bool done;

    protected override void Created()
    {
        Require<PresetInitFinished>();
        blockers = Require<FrescoBlockerItemComponent, LayerComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        if (done)
            return;
        // Set before the loop and never reset, so blockers created later are not handled here.
        done = true;
        foreach (var blocker in blockers)
        {
            var view = Board.Views[blocker];
            var position = Board.Positions.GetCellCenterPosition(World.Get<PositionComponent>(blocker).Position, 0);
            view.FixPositionIncludingLayer(position);
            Board.Views.Fixtures.AddFrescoOption(position, view);
        }
    }
}
