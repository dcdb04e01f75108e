using System.Numerics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Rewards;
using Cloudlift.Game.Map.Windows.Talk;

namespace Cloudlift.Benchmarks;

/// 120 coins on their way over the map. Wanted: at most 0.3 ms more than the same frame without them, and no byte.
/// 120 different things out of a window, each with its amount: at most 0.05 ms more, and no byte.
static class RewardsBenchmark
{
    public static void Run()
    {
        using var game = new HeadlessHost();
        GameInstaller.Install(game.Stage);
        game.Preferences.Set("privacyPolicy", 1);
        game.Stage.Container.Get<IScenes>().Start();
        game.RunUntil(() => game.Stage.Find<LevelController>() is { IsLevelLoaded: true });
        game.RunUntil(() =>
        {
            game.Stage.Find<TalkDialog>()?.SkipAll();
            return false;
        }, 10);
        var rewards = game.Stage.Find<RewardParticlesController>()!;
        Measure.Run("the map's frame", () => game.Step(), 2000);
        var lying = rewards.ShowReward(Vector2.Zero, Reward.CreateWithItem(Reward.GoldId, 120), new DropParams { DragDelay = 40 }); // longer than it is measured
        game.Run(2);
        Measure.Expect(lying is { IsRunning: true, Items.Length: 120 } && lying.FlightOf(0) <= 0, "no coins lie there");
        Measure.Run("the same with 120 coins that lie there", () => game.Step(), 2000);
        var flying = rewards.ShowReward(Vector2.Zero, Reward.CreateWithItem(Reward.GoldId, 120), new DropParams { DragDelay = 0 });
        // Each lies there for a second.
        game.Run(1.7f);
        Measure.Expect(flying.IsRunning && flying.FlightOf(60) > 0, "no coins fly");
        // Time stands still, so none of them arrives.
        Measure.Run("120 more in the middle of their flight", () => game.Step(0), 2000);

        game.Run(10); // until all have arrived
        var window = game.Stage.Find<WindowRewards>()!;
        var many = Reward.CreateWithItems([.. Enumerable.Range(1, 120).Select(item => new KeyValuePair<int, int>(item, item))]);
        Measure.Run("the map's frame again", () => game.Step(), 2000);
        window.ShowReward(new(640, 300), many, new() { ShowDropTime = 60 });
        game.Run(2);
        Measure.Expect(window is { Active: true, HasDropped: true }, "no rewards hang in the air");
        Measure.Run("with 120 rewards that hang in the air", () => game.Step(), 2000);
        window.ShowReward(new(640, 300), many, new() { ShowDropTime = 0, TargetFlyTime = 60 });
        game.Run(2);
        Measure.Expect(window.Active, "no rewards fly");
        Measure.Run("with 120 rewards in the middle of their flight", () => game.Step(), 2000);
    }
}
