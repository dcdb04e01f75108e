using Cloudlift.Designer;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Desktop;
using Cloudlift.Game;
using Cloudlift.Game.Startup;

namespace Cloudlift.Gallery;

/// Films what somebody new sees, from the first picture on. Steps by hand: however busy the computer is, the pictures are the same.
static class NewPlayerCommand
{
    const float Frame = 1 / 60f, EachPicture = 0.5f;

    /// Frames between two looks at what there is to do.
    const int Look = 6;

    public static int Run(string folder, Options options)
    {
        var (width, height) = Options.Size(options.Text("--size", "1280x720"));
        folder = Directory.CreateDirectory(folder).FullName;
        var data = Directory.CreateTempSubdirectory("cloudlift-new").FullName;
        try
        {
            using var window = new GameWindow("Cloudlift", data: new Folder(data), width: width, height: height);
            window.Assets.WaitForFiles = true;
            window.IsPaced = false;
            window.Stage.Load(StartPicture.Scene());
            window.Step(0);
            GameInstaller.Install(window.Stage);
            window.Stage.Container.Get<IScenes>().Start();
            Film(window, folder, options.Number("--seconds", 600, atLeast: 1));
        }
        finally { Directory.Delete(data, recursive: true); }
        return 0;
    }

    static void Film(GameWindow window, string folder, int seconds)
    {
        var player = new NewPlayer(window);
        var written = Task.CompletedTask;
        for (var picture = 0; picture < seconds / EachPicture; picture++)
        {
            for (var frame = Look; frame < EachPicture / Frame; frame += Look)
            {
                window.Skip((Look - 0.5f) * Frame);
                player.Step(Look * Frame);
                if (player.Did != "")
                    Console.WriteLine($"{picture:0000}  {picture * EachPicture + frame * Frame:0.0} s  tap {player.Taps}  {player.Did}");
            }
            window.Step(Frame);
            written.Wait();
            window.Save(Path.Combine(folder, $"{picture:0000}.png"), out written);
        }
        written.Wait();
    }
}
