using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;
using Cloudlift.Game.Match3;

namespace Cloudlift.Benchmarks;

/// The same board as in "level", with everything that shows it. Wanted: at most 50 ms from the document to the first picture
/// after the first time, and no byte allocated in a frame at rest.
static class BoardViewsBenchmark
{
    public static void Run()
    {
        using var game = new HeadlessHost();
        CoreInstaller.Install(game.Stage.Container);
        SoundInstaller.Install(game.Stage);
        _ = new Renderer(game.Stage, new Nowhere());

        game.Assets.Catalogue.Add(ResourceManager.FileOfLevel("benchmark", isTest: true), LevelBenchmark.Level);
        var scene = new SceneDefinition("Benchmark", () => BoardScene.Build(new LevelLoader("benchmark")));
        Measure.Run("A scene with a level and its pictures", () => game.Open(scene), times: 50, before: () => game.Run(0.1f));

        new M3TestAdapter(game.Stage.Find<WorldBridge>()!.Board).Lead();
        game.Run(3);
        Measure.Run("A frame of the whole scene at rest", () => game.Step(), 5_000);
    }
}
