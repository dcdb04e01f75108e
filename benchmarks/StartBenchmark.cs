/*
 * Starts the game once and prints the time at each milestone on the way to the map. It isn't
 * repeated, because the times count from the start of the process.
 */
using System.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game;
using Cloudlift.Game.Map;
using Cloudlift.Game.Startup;

namespace Cloudlift.Benchmarks;

/// From the start of the process to the map, without a window and without a server.
static class StartBenchmark
{
    public static void Run()
    {
        using var game = new HeadlessHost();
        game.Preferences.Set("privacyPolicy", 1);
        Say("the engine stands");
        GameInstaller.Install(game.Stage);
        Say("the game stands");
        game.Stage.Container.Get<IScenes>().Start();
        game.RunUntil(() => game.Stage.Find<StartPicture>() is not null);
        Say("the start picture is there");
        game.RunUntil(() => game.Stage.Find<LevelController>() is { IsLevelLoaded: true });
        Say("the map is there; wanted: 1000 ms");
    }

    /// <summary>
    /// The first number includes the loading of the runtime. The second adds up the work of all
    /// threads, so it can exceed the first.
    /// </summary>
    static void Say(string what)
    {
        using var process = Process.GetCurrentProcess();
        Console.WriteLine($"{(DateTime.Now - process.StartTime).TotalMilliseconds,6:0} ms, {process.TotalProcessorTime.TotalMilliseconds,6:0} ms of work: {what}");
    }
}
