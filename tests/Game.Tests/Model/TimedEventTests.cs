/*
 * Checks timed events against a small schedule: which are on at a given hour, which step a
 * progress has reached, and how progress shows after a level was left by quitting. The clock moves
 * only when a test moves it, so the hours in the schedule can be compared exactly. The player is a
 * field, made anew for each test, and goes with it.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Tests;

/// It is noon on the first of May.
public sealed class TimedEventTests : IDisposable
{
    /// <summary>
    /// Durations are in hours. Event 7 starts exactly at noon and event 2 ends exactly then, to
    /// test both edges; 5 starts a minute later. Event 8 names a type that doesn't exist, and 9 has
    /// no start.
    /// </summary>
    readonly TestPlayer player = new("""
        {
            "eventTypes": [{"id": 1, "collectableType": "Wins", "progressRules": "Winstrike", "startStepIndex": 0}],
            "eventSteps": [
                {"id": 1, "typeId": 1, "index": 0, "cap": 0}, {"id": 2, "typeId": 1, "index": 1, "cap": 3},
                {"id": 3, "typeId": 1, "index": 2, "cap": 6}, {"id": 4, "typeId": 1, "index": 3, "cap": 9}],
            "eventSchedule": [
                {"id": 7, "typeId": 1, "startDate": "2026-05-01T12:00:00Z", "duration": 4, "minDuration": 3},
                {"id": 5, "typeId": 1, "startDate": "2026-05-01T12:01:00Z", "duration": 9},
                {"id": 3, "typeId": 1, "startDate": "2026-05-01T00:00:00Z", "duration": 13},
                {"id": 2, "typeId": 1, "startDate": "2026-04-30T00:00:00Z", "duration": 36},
                {"id": 11, "typeId": 1, "startDate": "2026-05-02T00:00:00Z", "duration": 2147483647, "minDuration": 2147483647},
                {"id": 8, "typeId": 9, "startDate": "2026-05-01", "duration": 24}, {"id": 9, "typeId": 1, "duration": 24}]
        }
        """);

    public void Dispose() => player.Dispose();

    /// <summary>
    /// Hours add up over the calls of one test: 0, 1, 0 and 24 end at 13:00 on the next day.
    /// </summary>
    int[] ActiveAfter(double hours)
    {
        player.Clock.Pass(hours * 3600);
        player.Info.EventsScheduler.UpdateActiveEventsList();
        return [.. player.Info.EventsScheduler.GetActiveEventsList().Select(instance => instance.Id)];
    }

    [Fact]
    public void Events_are_on_by_the_schedule()
    {
        using var log = Log.Capture();
        // A start counts from its very moment and an end no longer does, so 7 is on and 2 is over.
        // Ids come in ascending order, not in that of the design.
        Assert.Equal([3, 7], ActiveAfter(0));
        Assert.Equal(["[EventSchedulerModel.UpdateActiveEventsList] Cannot find event type 9 for event 8"], log.Errors);
        // At 13:00 event 3 has just ended, and 7 has 3 of its 4 hours left, no more than its
        // minDuration.
        Assert.Equal([5], ActiveAfter(1)); // too late to begin 7
        player.Info.EventsModel.WriteType(1);
        // Once the type is written, the lateness of 7 no longer matters, though the clock has not
        // moved.
        Assert.Equal([5, 7], ActiveAfter(0));
        Assert.Equal([11], ActiveAfter(24)); // for longer than there are dates
    }

    /// <summary>
    /// The step is the last one whose cap is reached, with caps 0, 3, 6 and 9: 2 is still step 1, 3
    /// is already step 2, and 99 stays at the last.
    /// </summary>
    [Theory]
    [InlineData(0, 1), InlineData(2, 1), InlineData(3, 2), InlineData(5, 2), InlineData(8, 3), InlineData(9, 4), InlineData(99, 4)]
    public void Progress_stands_for_the_step_it_has_reached(int progress, int step) =>
        Assert.Equal(step, player.Info.EventsModel.GetStepByProgress(1, progress).Id);

    [Fact]
    public void A_level_left_by_quitting_shows_as_lost()
    {
        player.Info.EventsModel.WriteInstance(7, 6);
        player.Info.GameState.WriteIsInMatch3(true);
        player.Restart();
        var events = player.Info.EventsModel;
        // The real progress is kept, while the shown one falls to 0 for as long as the save says
        // that a level is being played.
        Assert.Equal((6, 0), (events.ReadLogicProgress(7), events.ReadVisualProgress(7)));
        Assert.Equal(1, events.GetVisualStepForInstance(player.Get<ILibEventSchedule>().GetInstance(7)).Id);
        player.Info.GameState.WriteIsInMatch3(false);
        Assert.Equal(6, events.ReadVisualProgress(7));
    }
}
