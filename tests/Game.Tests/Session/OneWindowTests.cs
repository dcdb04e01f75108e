using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Screen;
using Cloudlift.Game.Map.Windows.Talk;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Tests.Session;

/// Whoever presses again, because nothing seems to happen or out of habit, has asked for one window all the same.
public class OneWindowTests
{
    /// As on a computer's icons: quickly, and as slowly as still counts as two presses of one kind.
    [Theory]
    [InlineData("Hearts")]
    [InlineData("PlayButton")]
    [InlineData("ChestCounter")]
    [InlineData("icon_settings")]
    public void A_double_press_opens_one_window_and_does_nothing_in_it(string button)
    {
        for (var pause = 3; pause <= 27; pause += 8)
        {
            using var game = new PlayedGame();
            game.Stage.Container.Bind<IStore>(container => container.Inject(new TestStore()));
            if (button == "Hearts")
                game.Get<IPayableMutable>().ApplyCost(Reward.CreateWithItem(Reward.HeartsId, game.Hearts));
            game.Host.Run(0.5f);
            var place = PlayedGame.PlaceOf(game.Stage.Find(button)!);
            game.Host.Tap(place);
            for (var i = 0; i < pause; i++)
                game.Host.Step();
            game.Host.Tap(place);
            game.Host.Run(1.5f);
            var windows = game.Stage.Find("Windows")!;
            Assert.Single(windows.CollectBelow<Dialog>()).Close();
            game.Host.Run(1);
            Assert.Empty(windows.CollectBelow<Dialog>());
        }
    }

    /// What a thing has given still flies to the HUD before people talk; meanwhile the player wants to play, without a heart.
    [Fact]
    public void What_was_pressed_while_the_story_went_on_opens_once()
    {
        using var game = new PlayedGame();
        var scene = game.Stage.SceneContainer;
        game.Get<IPayableMutable>().ApplyCost(Reward.CreateWithItem(Reward.HeartsId, game.Hearts));
        scene.Get<RewardParticlesController>().ShowReward(scene.Get<IMapPlaces>().PlayerPosition, Reward.CreateWithItem(Reward.GoldId, 20), scene.Get<ExplorationSettings>().Drop.RegularParams);
        game.Get<IActionContainer>().AddVisualData(new TalkDialogActionData(2), instant: false);
        for (var press = 0; press < 3; press++)
        {
            game.Host.Tap(PlayedGame.PlaceOf(game.Stage.Find("PlayButton")!));
            game.Host.Run(0.25f);
        }
        Assert.True(game.Host.RunUntil(() =>
        {
            game.Stage.Find<TalkDialog>()?.SkipAll();
            return game.Stage.Find<NoHeartsWindow>() is not null;
        }, 20));
        game.Host.Run(0.5f);
        game.Stage.Find<NoHeartsWindow>()!.Close();
        game.Host.Run(3);
        Assert.Null(game.Stage.Find<NoHeartsWindow>());
    }
}
