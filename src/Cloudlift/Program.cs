using Cloudlift;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Desktop;
using Cloudlift.Game;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Windows;

const string Help = """
    cloudlift               plays with the saves and settings of this computer's user
    cloudlift --data DIR    keeps them in this folder instead
    cloudlift --test-store  for developers: the shop is open and charges nothing
    """;

var data = Folder.PersonalData();
var hasTestStore = false;
for (var words = args.AsSpan(); words.Length > 0;)
    switch (words)
    {
        case ["--data", { Length: > 0 } folder, .. var rest]:
            (data, words) = (new Folder(folder), rest);
            break;
        case ["--test-store", .. var rest]:
            (hasTestStore, words) = (true, rest);
            break;
        case ["--help" or "-h", ..]:
            Console.WriteLine(Help);
            return 0;
        default:
            Console.Error.WriteLine($"These words are not understood: {string.Join(' ', words)}{Environment.NewLine}{Help}");
            return 1;
    }

try
{
    using var window = new GameWindow("Cloudlift", data: data);
    window.SetIcon("art/title/icon.png");
    window.FitScreen();
    GameInstaller.Install(window.Stage);
    if (hasTestStore)
        window.Stage.Container.Bind<IStore>(container => container.Inject(new TestStore()));
    window.Stage.Container.Get<IScenes>().Start();
    window.Run();
    return 0;
}
catch (Exception failure) when (failure is WindowException or StorageException or DirectoryNotFoundException)
{
    Console.Error.WriteLine(failure.Message);
    return 1;
}
