using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Tests;

public class PreferencesTests
{
    [Fact]
    public void Saved_settings_are_there_after_a_restart_and_unsaved_ones_are_not()
    {
        using var home = new TestFolder();
        var before = new Preferences(home.Folder);
        before.Set("soundEnabled", 0);
        before.Set("name", "Мара \"the fox\"");
        before.Save();
        before.Set("soundEnabled", 1);

        var after = new Preferences(home.Folder);
        Assert.Equal(0, after.GetInt("soundEnabled", 1));
        Assert.Equal("Мара \"the fox\"", after.GetText("name"));
        Assert.Equal(7, after.GetInt("name", 7));
        Assert.Equal("none", after.GetText("missing", "none"));
    }

    /// Whoever keeps their data elsewhere needs no home folder.
    [Fact]
    public void The_players_folder_is_only_named_until_somebody_writes_there()
    {
        using var home = new TestFolder();
        var (variable, before) = ("XDG_DATA_HOME", Environment.GetEnvironmentVariable("XDG_DATA_HOME"));
        home.Folder.Write("file", "");
        Environment.SetEnvironmentVariable(variable, home.Folder.Resolve("file/none")); // which nobody can make
        try { Assert.EndsWith("Cloudlift", Folder.PersonalData().Root); }
        finally { Environment.SetEnvironmentVariable(variable, before); }
    }

    [Fact]
    public void A_write_that_was_cut_off_leaves_the_settings_as_they_were()
    {
        using var home = new TestFolder();
        var settings = new Preferences(home.Folder);
        settings.Set("level", 12);
        settings.Save();
        // What a crash in the middle of the next save leaves behind.
        File.WriteAllText(Path.Combine(home.Folder.Root, "preferences.json.new"), "{ \"lev");
        Assert.Equal(12, new Preferences(home.Folder).GetInt("level"));
    }

    [Theory]
    [InlineData("{ \"level\": ")]
    [InlineData("{ \"level\": 1, \"level\": 2 }")]
    public void Damaged_settings_are_reported_and_play_goes_on(string text)
    {
        using var home = new TestFolder();
        home.Folder.Write("preferences.json", text);
        using var log = Log.Capture();
        var settings = new Preferences(home.Folder);
        Assert.Contains("preferences.json", Assert.Single(log.Errors));
        settings.Set("level", 3);
        settings.Save();
        Assert.Equal(3, new Preferences(home.Folder).GetInt("level"));
    }
}
