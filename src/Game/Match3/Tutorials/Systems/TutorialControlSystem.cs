/*
 * Turns waiting lesson gestures into swipe and click entities once a lesson is active and the
 * board idle.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// Hands the gestures that a lesson has let through to the board, as the player's own.
public sealed class TutorialControlSystem : BoardSystem
{
    Query swipes = null!, taps = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<TutorialActiveComponent>();
        Require<IdleComponent>();
        swipes = Find<TutorialSwipeComponent>();
        taps = Find<TutorialDoubleClickComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var swipe in swipes)
        {
            var (start, end) = World.Get<TutorialSwipeComponent>(swipe);
            // The second value is an offset, not a cell: from (2, 3) to (3, 3) it is (1, 0).
            World.Create(new PositionComponent(start), new SwipeComponent(end - start));
            Board.PlayerInput.OnSwipe(start, end - start);
        }
        foreach (var tap in taps)
            World.Create(new PositionComponent(World.Get<TutorialDoubleClickComponent>(tap).ClickPosition), new ClickComponent());
        // Left in place they would be played again next update, and TutorialStepSystem would keep
        // the lesson active.
        World.Destroy(swipes);
        World.Destroy(taps);
    }
}
