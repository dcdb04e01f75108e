using Cloudlift.Engine.Interface;
using Cloudlift.Game.Session;

namespace Cloudlift.Game.Tests.Session;

public sealed class HighWindowTests
{
    [Fact]
    public void Clouds_wait_beside_what_a_level_asks_and_its_buttons_are_large_enough_to_hit()
    {
        using var game = new PlayedGame();
        game.Stage.Input.ScreenSize = new(600, 1000);
        game.Click("PlayButton");
        game.Host.Run(2);
        var asked = Area.Of(game.Stage.Find<EnterLevelWindow>()!.Object.Child("Room/Panel")!).ScreenBounds;
        Assert.DoesNotContain(game.Stage.Find<CloudCurtain>()!.Object.Children, part => part is { Name: "Cloud", Active: true } && Area.Of(part).ScreenBounds.Overlaps(asked));
        game.Click("PLAY");
        Assert.True(game.Host.RunUntil(() => game.IsPlayed, 15));
        foreach (var button in new[] { "icon_pause", "icon_settings", "interface/sun" })
            Assert.InRange(Area.Of(game.Stage.Find(button)!).ScreenBounds.Width, 36, 60);
    }
}
