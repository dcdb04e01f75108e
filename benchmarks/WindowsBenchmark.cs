using System.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Windows;

namespace Cloudlift.Benchmarks;

/// Each window, opened and closed a thousand times. Wanted: no frame above 16 ms, memory back to where it was.
static class WindowsBenchmark
{
    const int Times = 1000;

    public static void Run()
    {
        using var host = new HeadlessHost();
        GameInstaller.Install(host.Stage);
        host.Stage.Container.Bind<IStore>(container => container.Inject(new TestStore()));
        host.Stage.Keep(host.Stage.Place(new("LettersAhead", new LettersAhead())));
        host.Run(6);
        host.Open(new SceneDefinition("Map", () => [new SceneObject("Camera", new Camera()), DialogsController.Build()]));
        Time(host, () => new BankWindow());
        Time(host, () => new SettingsWindow());
        Time(host, () => new NoHeartsWindow());
        Time(host, () => new BoosterBuyWindow(11));
        Time(host, () => new PurchaseSuccessfulDialog(Reward.CreateWithSoftCurrency(500)));
        Time(host, () => new ComicsWindow(["begin_1"]));
        Time(host, () => new LegalInfoWindow());
    }

    static void Time(HeadlessHost host, Func<Dialog> make)
    {
        var dialogs = host.Stage.SceneContainer.Get<IDialogsController>();
        var opening = new double[Times];
        long memory = 0;
        for (var i = 0; i < Times; i++)
        {
            if (i == Times / 10)
                memory = GC.GetTotalMemory(forceFullCollection: true);
            var start = Stopwatch.GetTimestamp();
            var window = dialogs.ShowDialogAsync(make());
            host.Step();
            opening[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            Measure.Expect(dialogs.OpenedDialogsCount == 1, $"{window.GetType().Name} doesn't open");
            host.Run(0.1f);
            window.CloseImmediate();
            host.Run(0.1f);
        }
        var first = opening[0];
        Array.Sort(opening);
        Console.WriteLine($"{make().GetType().Name,-28} first {first,6:0.0} ms   usual {opening[Times / 2],5:0.00} ms   slowest of the rest {opening[^(first == opening[^1] ? 2 : 1)],5:0.0} ms   memory {(GC.GetTotalMemory(true) - memory) / 1024,5} KB");
    }
}
