using System.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game;

namespace Cloudlift.Benchmarks;

/// From the start of the process to the first frame of the game without a window. Wanted: at most 300 ms.
static class StartBenchmark
{
    public static void Run()
    {
        using var game = new HeadlessHost();
        CoreInstaller.Install(game.Stage.Container);
        game.Step();
        Console.WriteLine($"first headless frame {(DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds:0} ms after the start of the process");
    }
}
