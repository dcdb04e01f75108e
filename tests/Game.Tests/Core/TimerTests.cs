using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Tests.Core;

public class TimerTests
{
    readonly Stage stage = new();

    [Fact]
    public void It_tells_its_end_once_and_may_be_started_again_by_who_hears_it()
    {
        var timer = new Timer(stage.Time);
        var ends = 0;
        timer.Complete += () =>
        {
            if (++ends == 1)
                timer.Start(2);
        };
        timer.Start(1);
        for (var i = 0; i < 25; i++)
        {
            stage.Step(0.1f);
            timer.Update();
            Assert.Equal(i < 9 ? 0 : 1, ends);
        }
        for (var i = 0; i < 30; i++)
        {
            stage.Step(0.1f);
            timer.Update();
        }
        Assert.Equal(2, ends);
        Assert.Equal(1, timer.Progress);
        Assert.True(timer.IsComplete && timer.TimeLeft < 0);
    }

    [Fact]
    public void A_pause_of_two_seconds_makes_it_end_two_seconds_later()
    {
        var timer = new Timer(stage.Time, TimeType.Unscaled);
        timer.Unpause();
        timer.Start(3);
        stage.Step(1);
        timer.Pause();
        stage.Time.Scale = 0;
        stage.Step(2);
        Assert.Equal(1, timer.TimeElapsed, 3);
        timer.Unpause();
        stage.Step(1.5f);
        Assert.False(timer.IsComplete);
        stage.Step(0.6f);
        Assert.True(timer.IsComplete);
    }
}
