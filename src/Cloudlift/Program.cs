using Cloudlift;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Desktop;
using Cloudlift.Game;
using Cloudlift.Game.Saves;

var data = Folder.PersonalData();
switch (args)
{
    case []:
        break;
    case ["--data", var folder]:
        data = new Folder(folder);
        break;
    default:
        Console.WriteLine("""
            cloudlift               plays with the saves and settings of this computer's user
            cloudlift --data DIR    keeps them in this folder instead
            """);
        return args is ["--help" or "-h"] ? 0 : 1;
}

try
{
    using var window = new GameWindow("Cloudlift", data: data);
    window.SetIcon("art/title/icon.png");
    GameInstaller.Install(window.Stage);
    window.Stage.Load(LevelAfterLevel.Scene);
    window.Run();
    return 0;
}
catch (Exception failure) when (failure is WindowException or StorageException)
{
    Console.Error.WriteLine(failure.Message);
    return 1;
}
