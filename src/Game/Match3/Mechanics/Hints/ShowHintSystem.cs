/*
 * Plays the hint animation on the items that carry HasMoveComponent once the countdown entity has
 * reached the waiting time. HintShownComponent records that an item has been told, and
 * DiscardHintSystem later takes both marks away.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Shows the move that was found when the player has thought about it for long enough.
public sealed class ShowHintSystem : BoardSystem
{
    Query countdown = null!, active = null!, tutorialHint = null!, unshown = null!, lesson = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<IdleComponent>();
        Require<HasMoveComponent>();
        countdown = Require<HintCountdownComponent>();
        // Can exist beside IdleComponent: IdleSystem creates it on a resting board while a booster
        // is active.
        active = Find<ActiveComponent>();
        tutorialHint = Find<TutorialHintComponent>();
        lesson = Find<TutorialActiveComponent>();
        unshown = Find(Match.All<FieldItemComponent, HasMoveComponent>().None<HintShownComponent, HintBlockComponent>());
    }

    protected override void Update(float delta)
    {
        // TimeUntilHint is compared as time already passed: with a wait of 4, a value of 3.9
        // returns and 4 shows the hint. Tutorial marks bring the wait down to 0.
        var wait = tutorialHint.IsEmpty ? Setting(M3Setting.HintIdleTime) : 0;
        // A lesson shows what to do itself.
        if (!active.IsEmpty || !lesson.IsEmpty || World.Get<HintCountdownComponent>(countdown.First).TimeUntilHint < wait)
            return;
        foreach (var item in unshown)
        {
            // Takes the item out of the unshown query, so OnHint is not called again on each
            // update.
            World.Add<HintShownComponent>(item);
            Board.Views[item].OnHint(World.Get<HasMoveComponent>(item).SwipeDirection);
        }
    }
}
