/*
 * Turns a swipe that starts on carpet into carpet for the two swapped items. Created sets up the
 * queries; Update handles each swiped item and marks it with SwipeProcessedComponent, which takes
 * it out of the query.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A bomb that is dragged off carpet takes it along, and lays it under itself and its partner.
public sealed class CarpetSwipeSystem : BoardSystem
{
    static readonly Match Carriers = Match.AnyOf(ComponentType.Of<ItemDoubleClickableComponent>(), ComponentType.Of<SimpleItemComponent>())
        .None<CarpetBlockComponent>();

    Query swapped = null!, carriers = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<CarpetComponent>();
        swapped = Require(Carriers.And<SwipeToComponent>().None<SwipeProcessedComponent>());
        carriers = Find(Carriers);
    }

    protected override void Update(float delta)
    {
        foreach (var item in swapped)
        {
            // Marked before the checks, so a swipe that brings no carpet isn't looked at again
            // either.
            World.Add<SwipeProcessedComponent>(item);
            var swipe = World.Get<SwipeToComponent>(item);
            if (!swipe.IsMoving || !World.Has<ItemDoubleClickableComponent>(item) || !Board.Places.HasCarpet(swipe.StartPosition))
                continue;
            World.Add<CarpetComponent>(item);
            // The partner may be a simple item, but gets nothing while it has
            // CarpetBlockComponent.
            if (carriers.Contains(swipe.Pair))
                World.Add<CarpetComponent>(swipe.Pair);
        }
    }
}
