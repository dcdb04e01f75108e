using System.Collections.Concurrent;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game;
using Cloudlift.Gallery;
using Cloudlift.Gallery.Diagnostics;

const string Help = """
    gallery              shows every page; space and backspace turn them. Capital letters on any page:
                         F how long frames take (again: stands still, goes), P saves a picture of the whole scene,
                         E tells what stands in the board's cell below the pointer
    gallery NAME         begins with this page
    gallery --list       names all pages
    gallery --save DIR [NAME...]    saves all pages, or these, as DIR/NAME.png
    gallery --film DIR NAME         saves two seconds of a page as DIR/NAME-00.png ..., twenty pictures a second,
                                    from half a second before its picture on
    gallery --cost NAME...          processor time that a frame of these pages takes, from their picture on
    gallery --size 600x900 ...      in a window of this size
    """;

const float Frame = 1 / 60f;

if (args is ["--help" or "-h", ..])
{
    Console.WriteLine(Help);
    return 0;
}
if (args is ["--list"])
{
    foreach (var name in PageList.Names)
        Console.WriteLine(name);
    return 0;
}

var (width, height) = (1280, 720);
if (args is ["--size", ..])
{
    if (args.Length < 2 || args[1].Split('x') is not [var across, var up] || !int.TryParse(across, out width) || !int.TryParse(up, out height))
        return Fail($"--size needs width and height, such as 600x900.{Environment.NewLine}{Help}");
    args = args[2..];
}

var measures = args is ["--cost", ..];
if (measures)
    args = args[1..];

string? saveTo = null;
var pictures = 1;
if (args is ["--save" or "--film", ..])
{
    if (args.Length < 2)
        return Fail($"{args[0]} needs a folder.{Environment.NewLine}{Help}");
    pictures = args[0] == "--film" ? 40 : 1;
    saveTo = Directory.CreateDirectory(args[1]).FullName;
    args = args[2..];
}

var names = new List<string>();
foreach (var asked in args)
    if (PageList.Find(asked) is { } found)
        names.Add(found);
    else
        return Fail($"There is no page \"{asked}\". The pages are: {string.Join(", ", PageList.Names)}");

try
{
    using var window = new GameWindow("Cloudlift gallery", width: width, height: height);
    GameInstaller.Install(window.Stage);
    if (measures)
        Measure(window, names);
    else if (saveTo is null)
        Show(window, names.FirstOrDefault() ?? PageList.Names.First());
    else if (!Save(window, names.Count > 0 ? names : PageList.Names, saveTo, pictures))
        return 1;
    return 0;
}
catch (WindowException failure)
{
    return Fail(failure.Message);
}

static void Show(GameWindow window, string first)
{
    var all = PageList.Names.ToList();
    var at = all.IndexOf(first);
    PageList.Open(first, window.Stage);
    while (window.Step())
        foreach (var letter in window.Stage.Input.Typed)
            if (letter is ' ' or '\b')
            {
                at = (at + (letter == ' ' ? 1 : all.Count - 1)) % all.Count;
                PageList.Open(all[at], window.Stage);
                Console.WriteLine(all[at]);
            }
            else
                DeveloperKeys.Press(letter, window.Stage);
}

/// Steps by hand, so that a page's picture is the same each time. Names each page once it is saved,
/// after a line for everything that went wrong on it; false when something did.
static bool Save(GameWindow window, IEnumerable<string> names, string folder, int pictures)
{
    window.IsPaced = false;
    var errors = new ConcurrentQueue<string>();
    Log.Written += line =>
    {
        if (line.Level == LogLevel.Error)
            errors.Enqueue(line.Text);
    };
    var writing = new List<Task>();
    var allWell = true;
    foreach (var name in names)
    {
        var page = PageList.Open(name, window.Stage);
        window.Step(0);
        window.Step(Frame);
        var start = pictures == 1 ? page.SecondsToPicture : Math.Max(page.SecondsToPicture - 0.5f, 3 * Frame);
        window.Skip(start - 3 * Frame);
        window.Step(Frame);
        window.Step(Frame);
        for (var i = 0; i < pictures; i++)
        {
            if (!window.Save(Path.Combine(folder, pictures == 1 ? $"{name}.png" : $"{name}-{i:00}.png"), out var written))
                errors.Enqueue("there is nothing to see");
            writing.Add(written);
            for (var frame = 0; frame < 3 && i + 1 < pictures; frame++)
                window.Step(Frame);
        }
        // A page that fails in every frame says the same each time.
        foreach (var error in errors.Distinct())
            Console.WriteLine($"{name}: {error.Split('\n')[0]}");
        allWell &= errors.IsEmpty;
        errors.Clear();
        Console.WriteLine(name);
    }
    Task.WaitAll(writing);
    return allWell;
}

/// Every frame is drawn, whether it changed or not, as fast as they come.
static void Measure(GameWindow window, IEnumerable<string> names)
{
    const int Frames = 120;
    window.IsPaced = false;
    window.Renderer.NeverRests = true;
    foreach (var name in names)
    {
        var page = PageList.Open(name, window.Stage);
        window.Step(0);
        window.Step(Frame);
        window.Skip(page.SecondsToPicture);
        var times = new List<double>();
        for (var round = 0; round < 4; round++)
        {
            var before = Environment.CpuUsage.TotalTime;
            for (var i = 0; i < Frames / 4; i++)
                window.Step(Frame);
            times.Add((Environment.CpuUsage.TotalTime - before).TotalMilliseconds / (Frames / 4));
        }
        Console.WriteLine($"{name}: {times.Min():0.0} ms ({string.Join(", ", times.Select(t => $"{t:0.0}"))}), {window.Renderer.LastFrame.Triangles} triangles, {window.Renderer.LastFrame.Commands} calls");
    }
}

static int Fail(string why)
{
    Console.Error.WriteLine(why);
    return 1;
}
