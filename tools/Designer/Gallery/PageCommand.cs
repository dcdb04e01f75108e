using System.Collections.Concurrent;
using Cloudlift.Designer;
using Cloudlift.Engine.Desktop;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Gallery.Diagnostics;
using Cloudlift.Game;

namespace Cloudlift.Gallery;

/// Shows the game's picture pages, saves them, and measures them.
static class PageCommand
{
    const float Frame = 1 / 60f;

    public static int Run(string[] args)
    {
        if (args is ["--list"])
        {
            foreach (var name in PageList.Names)
                Console.WriteLine(name);
            return 0;
        }

        var (width, height) = (1280, 720);
        if (args is ["--size", ..])
        {
            (width, height) = Options.Size(args.ElementAtOrDefault(1) ?? "");
            args = args[2..];
        }

        var (measures, checks) = (args is ["--cost", ..], args is ["--check", ..]);
        if (measures || checks)
            args = args[1..];

        string? saveTo = null;
        var isFilm = false;
        if (args is ["--save" or "--film", ..])
        {
            if (args.Length < 2)
                throw new UsageException($"{args[0]} needs a folder.");
            isFilm = args[0] == "--film";
            saveTo = Directory.CreateDirectory(args[1]).FullName;
            args = args[2..];
        }

        var names = new List<string>();
        foreach (var asked in args)
            if (PageList.Find(asked) is { } found)
                names.Add(found);
            else
                throw new UsageException($"There is no page \"{asked}\". The pages are: {string.Join(", ", PageList.Names)}");

        using var window = new GameWindow("Cloudlift gallery", width: width, height: height);
        GameInstaller.Install(window.Stage);
        window.Stage.Container.Get<ProjectPreferences>().BlockExplorationTutorial = true; // pages of lessons give them themselves
        // Time passes by hand there, and mustn't pass while a level is read.
        window.Assets.WaitForFiles = measures || checks || saveTo is not null;
        if (measures)
            Measure(window, names);
        else if (checks)
            return Check(window, names) ? 0 : 1;
        else if (saveTo is null)
            Show(window, names.FirstOrDefault() ?? PageList.Names.First());
        else if (!Save(window, names.Count > 0 ? names : PageList.Names, saveTo, isFilm))
            return 1;
        return 0;
    }

    static void Show(GameWindow window, string first)
    {
        var all = PageList.Names.ToList();
        var at = all.IndexOf(first.Split(':')[0]);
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
    static bool Save(GameWindow window, IEnumerable<string> names, string folder, bool isFilm)
    {
        window.IsPaced = false;
        using var journal = Log.Capture(); // its errors are told below, each once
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
            var (start, pictures, each) = isFilm ? (page.Film.From, (int)(page.Film.Length / page.Film.Each), page.Film.Each) : (page.SecondsToPicture, 1, 0);
            window.Skip(Math.Max(start, 3 * Frame) - 3 * Frame);
            window.Step(Frame);
            window.Step(Frame);
            for (var i = 0; i < pictures; i++)
            {
                if (!window.Save(Path.Combine(folder, isFilm ? $"{name.Replace(':', '-')}-{i:000}.png" : $"{name.Replace(':', '-')}.png"), out var written))
                    errors.Enqueue("there is nothing to see");
                writing.Add(written);
                for (var frame = 0; frame < each / Frame - 0.5f && i + 1 < pictures; frame++)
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

    /// Every frame is drawn whole, as fast as they come; then the page is left alone, and only what changes is.
    static void Measure(GameWindow window, IEnumerable<string> names)
    {
        const int Frames = 120;
        window.IsPaced = false;
        foreach (var name in names)
        {
            var page = PageList.Open(name, window.Stage);
            window.Step(0);
            window.Step(Frame);
            window.Skip(page.SecondsToPicture);
            var times = new List<double>();
            window.Renderer.NeverRests = true;
            for (var round = 0; round < 4; round++)
            {
                var before = Environment.CpuUsage.TotalTime;
                for (var i = 0; i < Frames / 4; i++)
                    window.Step(Frame);
                times.Add((Environment.CpuUsage.TotalTime - before).TotalMilliseconds / (Frames / 4));
            }
            Console.WriteLine($"{name}: {times.Min():0.0} ms ({string.Join(", ", times.Select(t => $"{t:0.0}"))}), {window.Renderer.LastFrame.Triangles} triangles, {window.Renderer.LastFrame.Commands} calls");
            window.Renderer.NeverRests = false;
            foreach (var player in window.Stage.FindAll<SelfPlayer>())
                player.Enabled = false;
            window.Skip(3); // what they began comes to its end
            var (cores, painted, bytes) = Rest(window, Frame);
            var (coresLater, paintedLater, _) = Rest(window, 1 / 15f);
            Console.WriteLine($"  untouched: {cores:0.00} cores, {painted:0.0} windows painted a second, {bytes} bytes a frame; "
                + $"after half a minute {coresLater:0.00} cores, {paintedLater:0.0} windows");
        }
    }

    /// Processor seconds for each second that the game lives through, and how many times the window was painted: that is the same
    /// on a busy machine. And garbage: that of nine frames in ten, since pages look every now and then whether their file has changed.
    static (double Cores, float Painted, long Bytes) Rest(GameWindow window, float frame)
    {
        // A board's hints come and go in this time.
        const int Seconds = 8;
        var steps = (int)MathF.Round(1 / frame);
        var (before, painted, bytes) = (TimeSpan.Zero, 0f, new long[Seconds * steps]);
        for (var i = -steps; i < bytes.Length; i++)
        {
            if (i == 0)
                before = Environment.CpuUsage.TotalTime;
            window.Stage.Time.IsUnwatched = frame > Frame;
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            window.Step(frame);
            if (i < 0)
                continue;
            bytes[i] = GC.GetAllocatedBytesForCurrentThread() - allocated;
            painted += window.Renderer.Painted;
        }
        var cores = (Environment.CpuUsage.TotalTime - before).TotalSeconds / Seconds;
        Array.Sort(bytes);
        return (cores, painted / Seconds, bytes[bytes.Length * 9 / 10]);
    }

    /// Of each picture only what is new is painted. That must leave no remains.
    static bool Check(GameWindow window, IEnumerable<string> names)
    {
        const int Frames = 120, Each = 8, Rounding = 4;
        window.IsPaced = false;
        var allWell = true;
        foreach (var name in names)
        {
            var page = PageList.Open(name, window.Stage);
            window.Step(0);
            window.Step(Frame);
            window.Skip(Math.Max(0, page.SecondsToPicture - 1));
            var (wrong, first, most) = (0, 0, 0);
            for (var i = 0; i < Frames; i += Each)
            {
                for (var step = 1; step < Each; step++)
                    window.Step(Frame);
                var (shown, whole) = window.StepTwicePainted(Frame);
                var difference = 0;
                for (var at = 0; at < whole.Length; at++)
                    difference = Math.Max(difference, at % 4 == 3 ? 0 : Math.Abs(shown[at] - whole[at]));
                if (difference <= Rounding)
                    continue;
                (wrong, first, most) = (wrong + 1, wrong == 0 ? i : first, Math.Max(most, difference));
            }
            Console.WriteLine(wrong == 0 ? $"{name}: all pictures are whole" : $"{name}: {wrong} of {Frames / Each} pictures differ, from {first} on, by up to {most}");
            allWell &= wrong == 0;
        }
        return allWell;
    }
}
