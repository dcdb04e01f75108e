using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Benchmarks;

/// An island of the game, to measure what happens on it.
static class Island
{
    public static GameLevelSettings Read(HeadlessHost game, string name) => GameLevelSettings.Parse(game.Assets.Content.ReadText($"map/{name}.json"), name);

    public static SceneDefinition Scene(GameLevelSettings settings) => new("Benchmark", () => [new SceneObject("Map", new LevelController(settings)), DialogsController.Build()]);

    /// The story's first talk is closed, and everybody has come to rest.
    public static void Settle(HeadlessHost game)
    {
        game.Run(2);
        foreach (var window in game.Stage.Find("Windows")!.CollectBelow<Dialog>())
            window.Close();
        game.Run(6);
        Measure.Expect(game.Stage.Find<LevelController>() is { IsLevelLoaded: true }, "the island isn't there");
    }
}
