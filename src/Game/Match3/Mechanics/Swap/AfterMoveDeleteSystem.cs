/*
 * Plays the landing, with its speed and sound, for items marked as arrived, then clears the marks.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets items that have come to rest after a fall play their landing.
public sealed class AfterMoveDeleteSystem : BoardSystem
{
    Query arrived = null!, landed = null!;

    protected override void Created()
    {
        RequireMainLoop();
        arrived = Require<ItemAfterMoveComponent>();
        landed = Find(Match.All<ItemAfterMoveComponent>()
            .None<SwipeToComponent, ItemSimpleMovingComponent, ItemAfterSwipeComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var item in landed)
        {
            Board.Views[item].OnMoveEnd(World.Get<ItemAfterMoveComponent>(item).Speed);
            Sounds.Invoke(M3SoundEvent.MoveEnd);
        }
        // Takes the mark from the items left out above as well: one that is still swapping or has
        // arrived by a swap loses it without a landing.
        World.Remove<ItemAfterMoveComponent>(arrived);
    }
}
