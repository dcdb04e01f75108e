using System.Text;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Match3;

public class TuningTests
{
    [Fact]
    public void The_games_own_table_leaves_no_reader_without_a_value()
    {
        // Nobody reads these.
        M3Setting[] unused =
        [
            M3Setting.DropDownSpeed, M3Setting.SwipeSpeed, M3Setting.AutoCollectJellyDelay, M3Setting.ScaleSpeedOnCollect,
            M3Setting.CookieAreaDelay, M3Setting.HintRotationSpeed, M3Setting.HintRotationAngle, M3Setting.HintScaleSpeed,
            M3Setting.RocketBolideCollectDelay, M3Setting.BomerangRadialMultiplier, M3Setting.FieldItemScale, M3Setting.TeleportingScaleSpeed, M3Setting.PlaneBolideAnimationSpeed,
            M3Setting.CookieDropFactor, M3Setting.DonutDropFactor, M3Setting.SimpleDropFactor, M3Setting.GoalFlySpeed,
            M3Setting.Ice2ExplosionAnimationSpeed, M3Setting.ItemRemoveAnimationSpeed,
        ];
        var settings = new Match3SettingsHelper();
        settings.FillSettingsData(TuningFile.Read(Folder.Content()));
        using var log = Log.Capture();
        foreach (var setting in Enum.GetValues<M3Setting>().Except(unused))
            settings.GetParam(setting);
        Assert.Empty(log.Lines);
    }

    [Fact]
    public void What_is_missing_falls_back_and_says_so_unless_the_reader_knows_better()
    {
        using var log = Log.Capture();
        var settings = new Match3SettingsHelper();
        Assert.Equal(8, settings.GetParam(M3Setting.DropDownMaxSpeed));
        Assert.Equal(0, settings.GetParam(M3Setting.GoalFlySpeed));
        Assert.Equal(5, settings.GetParam(M3Setting.ShuffleDelay, 5));
        Assert.Equal(["Failed to get param value for 'DropDownMaxSpeed', set to 0.", "Failed to get param value for 'GoalFlySpeed', set to 0."], log.Warnings);
    }

    [Fact]
    public void A_new_table_replaces_the_old_one_and_is_heard_when_the_delays_are_ready()
    {
        var settings = new Match3SettingsHelper();
        var heard = new List<float>();
        settings.OnParamsUpdated += () => heard.Add(settings.CollectDelays.WithShortDelay.Delta);
        using var log = Log.Capture();
        settings.FillSettingsData(Read("""{ "CollectDelayShort": 0.5, "HintIdleTime": 1, "CollectDelayShort": 0.7 }"""));
        settings.FillSettingsData(Read("{}"));
        Assert.Equal([0.7f, 0.05f], heard);
        Assert.Equal(3, settings.GetParam(M3Setting.HintIdleTime));
    }

    [Theory]
    [InlineData("{\n  // a word\n  \"HintIdelTime\": 3\n}", "tuning.json, line 3: no setting \"HintIdelTime\"")]
    [InlineData("{\n  \"HintIdleTime\": \"long\"\n}", "tuning.json, line 2: HintIdleTime must be a number")]
    [InlineData("{ \"22\": 1 }", "tuning.json, line 1: no setting \"22\"")]
    [InlineData("[]", "tuning.json, line 1: expected an object of settings")]
    [InlineData("{\n  \"HintIdleTime\": 3", "tuning.json, line 2: ")]
    public void A_slip_in_the_file_is_named_with_its_line(string text, string message) =>
        Assert.StartsWith(message, Assert.Throws<TuningException>(() => Read(text)).Message);

    static List<KeyValuePair<M3Setting, float>> Read(string text) => TuningFile.Read(Encoding.UTF8.GetBytes(text), "tuning.json");
}
