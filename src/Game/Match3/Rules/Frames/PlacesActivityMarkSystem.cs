/*
 * Keeps AccessibleComponent on the places that are in play, the mark by which other systems here
 * tell whether a place or item counts. Without frames it goes to everything that has a position.
 * With frames the marks are set anew when the camera has arrived: first the places of the active
 * frame, then the edges towards the next one. After that it hands the input back and ends the
 * transfer.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Says which places are in play: all of them, or those of the active frame.
public sealed class PlacesActivityMarkSystem : BoardSystem
{
    Query multipleFrameCase = null!, transferComplete = null!, edgePlaces = null!, unmarked = null!,
        places = null!, activePlaces = null!, permission = null!, leaving = null!;
    TouchControlSystem touchControlSystem = null!;

    protected override void Created()
    {
        RequireMainLoop();
        multipleFrameCase = Find<MultipleFrameComponent>();
        transferComplete = Find<TransferCompleteComponent, ActiveFrameComponent>();
        edgePlaces = Find<EdgePlaceComponent>();
        // Not limited to places: in a level without frames, items with a position are made
        // accessible through this too.
        unmarked = Find(Match.All<PositionComponent>().None<AccessibleComponent>());
        places = Find<PositionComponent, FieldPlaceComponent>();
        activePlaces = Find(Match.All<PositionComponent, FieldPlaceComponent, MappingBaseComponent, AccessibleComponent>());
        permission = Find<PermissionComponent>();
        // TransferCompleteComponent is left out on purpose: the input comes back in the very
        // update in which the camera has arrived.
        leaving = Find(Match.All<ActiveFrameComponent>().Any<DelayedTransferReadyComponent, TransferReadyComponent, TransferProgressComponent>());
        touchControlSystem = World.System<TouchControlSystem>();
    }

    protected override void Update(float delta)
    {
        World.Remove<EdgePlaceComponent>(edgePlaces);
        if (multipleFrameCase.IsEmpty)
        {
            foreach (var entity in unmarked)
                World.Add<AccessibleComponent>(entity);
        }
        else if (!transferComplete.IsEmpty)
        {
            var frame = World.Get<ActiveFrameComponent>(transferComplete.First).Id;
            // Has to come before MarkEdges, whose query finds only places that are accessible by
            // then.
            MarkFrame(frame);
            if (Board.Camera.HasFrame(frame + 1))
                MarkEdges(frame + 1);
        }

        // A move in a frame that is being left would be spent on nothing.
        if (!touchControlSystem.FirstIdle && leaving.IsEmpty)
            touchControlSystem.InputEnabled = true;
        if (permission.IsEmpty)
            World.Create(new PermissionComponent());
        // Goes last because Frames.Playing excludes this component: systems that require a frame
        // in play hold off until its places are marked.
        World.Remove<TransferCompleteComponent>(transferComplete);
    }

    void MarkFrame(int frame)
    {
        foreach (var place in places)
            if (Board.Camera.IsInFrame(frame, World.Get<PositionComponent>(place).Position))
                World.Add(place, ComponentType.Of<AccessibleComponent>());
            else
            {
                World.Remove<AccessibleComponent>(place);
                World.Remove<EdgePlaceComponent>(place);
                // A top edge place lies outside the frame that follows, so its mark is dropped
                // here once that frame is entered.
                World.Remove<TopEdgePlaceComponent>(place);
            }
    }

    /// Places shared with the next frame, and those from which items fall out of this one.
    void MarkEdges(int next)
    {
        foreach (var place in activePlaces)
            if (Board.Camera.IsInFrame(next, World.Get<PositionComponent>(place).Position))
                World.Add<EdgePlaceComponent>(place);
            else
            {
                var links = World.Get<MappingBaseComponent>(place);
                if (LeadsOut(links.Down, next) || LeadsOut(links.Diag1, next) || LeadsOut(links.Diag2, next))
                    World.Add<TopEdgePlaceComponent>(place);
            }
    }

    /// <summary>
    /// True if the cell belongs to the next frame, or holds a place that isn't in play. A cell with
    /// no place at all leads nowhere, unless the next frame covers it.
    /// </summary>
    bool LeadsOut(Cell cell, int next) => Board.Camera.IsInFrame(next, cell)
        || Board.Places[cell] is { IsNull: false } place && !World.Has<AccessibleComponent>(place);
}
