using System.Globalization;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game;
using Cloudlift.Game.Library;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map;
using Cloudlift.Game.Network;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Startup;
using Cloudlift.Game.Windows;

const string Help = """
    cloudlift               plays with the saves and settings of this computer's user
    cloudlift --data DIR    keeps them in this folder instead
    cloudlift --server ADDRESS
                            plays with this game server; without one the game needs no network.
                            http:// only leads to this computer, https:// to any
    cloudlift --test-store  for developers: the shop is open and charges nothing
    """;

// Windows takes the last two signs of "C:\my folder\" for a quote that belongs to the name, and what follows too.
if (OperatingSystem.IsWindows())
    args = [.. args.SelectMany(word => word.IndexOf('"') is >= 0 and var end ? [word[..end], .. word[end..].Split([' ', '"'], StringSplitOptions.RemoveEmptyEntries)]
        : new[] { word })];

// Names are made of numbers, and not every system writes -1 alike. The player's language is kept elsewhere.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;

var data = Folder.PersonalData();
string? server = null;
var hasTestStore = false;
for (var i = 0; i < args.Length; i++)
    switch (args[i])
    {
        case "--data" when i + 1 < args.Length && args[i + 1].Length > 0:
            data = new Folder(args[++i]);
            break;
        case "--server" when i + 1 < args.Length && Uri.TryCreate(args[i + 1], UriKind.Absolute, out var address) && Connection.IsSafe(address):
            server = args[++i];
            break;
        case "--test-store":
            hasTestStore = true;
            break;
        case "--help" or "-h":
            LastWords.Say(Help, wasAsked: true);
            return 0;
        default:
            LastWords.Say($"These words are not understood: {string.Join(' ', args[i..])}{Environment.NewLine}{Help}");
            return 1;
    }

try
{
    Exception? failure = null;
    using var window = new GameWindow("Cloudlift", data: data, meanwhile: process =>
    {
        StartPicture.Prepare(process);
        MapAhead.Prepare(process);
        try { GameInstaller.Read(process, server); }
        catch (Exception noGame) when (noGame is StorageException or LibraryException) { failure = noGame; }
    });
    window.SetIcon("art/title/icon.png");
    window.FitScreen();
    // To be seen at once, and for as long as the rest takes.
    window.Stage.Load(StartPicture.Scene());
    window.Step(0);
    window.Step(0);
    if (failure is null)
    {
        GameInstaller.Place(window.Stage);
        window.Stage.Keep(window.Stage.Place(new("LettersAhead", new LettersAhead())));
        if (hasTestStore)
            window.Stage.Container.Bind<IStore>(container => container.Inject(new TestStore()));
        window.Stage.Container.Get<IScenes>().Start();
    }
    else
    {
        Log.Error(failure.Message);
        window.Stage.Load(StartFailureWindow.Scene(failure));
    }
    window.Run();
    return failure is null ? 0 : 1;
}
catch (Exception failure) when (LastWords.About(failure) is { } words)
{
    LastWords.Say(words);
    return 1;
}
