using Cloudlift;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Desktop;
using Cloudlift.Game;
using Cloudlift.Game.Saves;

const string Help = """
    cloudlift               plays with the saves and settings of this computer's user
    cloudlift --data DIR    keeps them in this folder instead
    """;

var data = Folder.PersonalData();
switch (args)
{
    case []:
        break;
    case ["--data", { Length: > 0 } folder]:
        data = new Folder(folder);
        break;
    case ["--help" or "-h"]:
        Console.WriteLine(Help);
        return 0;
    default:
        Console.Error.WriteLine($"These words are not understood: {string.Join(' ', args)}{Environment.NewLine}{Help}");
        return 1;
}

try
{
    using var window = new GameWindow("Cloudlift", data: data);
    window.SetIcon("art/title/icon.png");
    window.FitScreen();
    GameInstaller.Install(window.Stage);
    window.Stage.Container.Get<IScenes>().Start();
    window.Run();
    return 0;
}
catch (Exception failure) when (failure is WindowException or StorageException or DirectoryNotFoundException)
{
    Console.Error.WriteLine(failure.Message);
    return 1;
}
