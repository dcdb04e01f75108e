/*
 * Polls touch while a lesson is active and passes taps and swipes to the dispatcher, creating no
 * board gestures itself.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3.Tutorials;

/// While a step waits, the player's gestures go to the lesson and not to the board.
public sealed class TutorialInputSystem : BoardSystem
{
    readonly TouchGesture touch = new();
    Query dispatcher = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<TutorialActiveComponent>();
        dispatcher = Require<M3TutorialDispatcher>();
    }

    protected internal override void ReadSettings() => touch.LongestTap = Setting(M3Setting.DoubleTouchClickTime);

    /// <summary>
    /// A touch begun before this run must not count as an answer to the new step.
    /// </summary>
    protected override void StartedRunning() => touch.Forget();

    protected override void Update(float delta)
    {
        var lesson = World.Get<M3TutorialDispatcher>(dispatcher.First);
        // Comes first: both takes below draw on what this reads.
        touch.Read(Board);
        if (touch.TakeTap(out var tapped))
            lesson.ClickCase(tapped);
        if (touch.TakeSwipe(out var direction))
            lesson.SwipeCase(touch.Cell, direction);
    }
}
