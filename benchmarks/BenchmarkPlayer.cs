/*
 * Builds a container around storage in a fresh temporary folder, loads the given design into its
 * library and lends it to the caller's measurement, then saves and deletes the folder, even when
 * something throws.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Startup;

namespace Cloudlift.Benchmarks;

/// A player with a new save on the disk and design tables made for the measurement.
static class BenchmarkPlayer
{
    public static void Run(string design, Action<Container> measure)
    {
        var data = new Folder(Directory.CreateTempSubdirectory("cloudlift-benchmark").FullName);
        try
        {
            // Declared inside the try, so it is disposed before the finally block deletes its
            // folder.
            using var storage = new Storage(data, new Folder(AppContext.BaseDirectory));
            var process = new Container();
            process.Bind(storage);
            process.Bind(new Preferences());
            LibraryInstaller.Install(process, data);
            ModelInstaller.Install(process);
            process.Get<ILibraryController>().LoadLibrary(design);
            measure(process);
            storage.Save();
        }
        finally
        {
            Directory.Delete(data.Root, recursive: true);
        }
    }
}
