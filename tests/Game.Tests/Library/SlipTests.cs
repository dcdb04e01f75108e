using System.Globalization;
using System.Text.RegularExpressions;
using Cloudlift.Checks;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game.Map;
using Cloudlift.Game.Map.Timelines;
using Cloudlift.Game.Match3.Levels;
using Cloudlift.Game.Model;
using Cloudlift.Game.Tests.Map;
using Cloudlift.Game.Tests.Match3;

namespace Cloudlift.Game.Tests.Library;

/// Somebody writes anything anywhere into what designers edit. The check names it, or the game can be played with it; and it always comes to an end.
public sealed partial class SlipTests : IDisposable
{
    /// CLOUDLIFT_SLIPS=20000 for a thorough run, CLOUDLIFT_SEED for others.
    static readonly int Slips = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_SLIPS") ?? "20", CultureInfo.InvariantCulture);
    static readonly int Seed = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_SEED") ?? "1", CultureInfo.InvariantCulture);

    static readonly TimeSpan Patience = TimeSpan.FromMinutes(2);
    static readonly string[] Islands = ["Kettle", "Letterfall", "Nightlight"], Folders = ["library", "map", "lessons", "board", "levels"],
        OddNumbers = ["-1", "0", "1", "99", "2147483647", "0.5", "\"odd\"", "null", "[1]", "-1e30"], OddWords = ["\"\"", "\"odd\"", "7", "null", "true", "[]", "{}"],
        OddAttributes = ["-1", "0", "2", "99", "1000000", "2147483647", "", "odd"];

    readonly Folder copy = ContentCopy.Of([.. Folders, "lib"]);

    public void Dispose() => Directory.Delete(copy.Root, recursive: true);

    [Fact]
    public async Task Whatever_is_written_is_named_or_can_be_played_with()
    {
        var chance = new Random(Seed);
        (string Name, Match[] Values)[] files = [.. Folders.SelectMany(folder => Directory.GetFiles(copy.Resolve(folder), "*", SearchOption.AllDirectories))
            .Select(path => Path.GetRelativePath(copy.Root, path).Replace('\\', '/')).Order(StringComparer.Ordinal).Select(name => (name, ValuesOf(name)))];
        for (var i = 0; i < Slips; i++)
        {
            var (file, values) = files[chance.Next(files.Length)];
            var (text, value) = (copy.ReadText(file), values[chance.Next(values.Length)]);
            var odd = OddFor(value.Value, values, chance, isXml: file.EndsWith(".xml", StringComparison.Ordinal));
            copy.Write(file, text[..value.Index] + odd + text[(value.Index + value.Length)..]);
            var slip = $"{file}, line {text.AsSpan(0, value.Index).Count('\n') + 1}: {value.Value} -> {odd}";

            var check = Task.Run(() => ContentCheck.Run(copy));
            Assert.True(await Task.WhenAny(check, Task.Delay(Patience)) == check, $"the check never ends with {slip}");
            if ((await check).All(mistake => mistake.IsNote))
                Play(file, slip);
            copy.Write(file, text);
        }
    }

    Match[] ValuesOf(string file) => (file.EndsWith(".xml", StringComparison.Ordinal) ? Attributes() : Values()).Matches(copy.ReadText(file)).ToArray();

    /// Every other time what stands elsewhere in the file: the slip that looks right.
    static string OddFor(string value, Match[] others, Random chance, bool isXml)
    {
        if (chance.Next(2) == 0)
            return others[chance.Next(others.Length)].Value;
        var odd = isXml ? OddAttributes : value[0] == '"' ? OddWords : OddNumbers;
        return odd[chance.Next(odd.Length)];
    }

    void Play(string file, string slip)
    {
        using var log = Log.Capture();
        if (file.StartsWith("levels/", StringComparison.Ordinal))
        {
            using var board = new TestBoard(LevelReader.Read(copy.ReadText(file), file), Seed);
            board.Run(10);
        }
        else
            PlayOnMap(file, slip);
        Assert.True(!log.Errors.Any(error => error.Contains("Exception")), $"{slip}\n{string.Join("\n", log.Errors)}");
    }

    void PlayOnMap(string file, string slip)
    {
        copy.Write(LibrarySources.Joined, LibrarySources.Join(copy));
        var scene = file.StartsWith(SceneScript.Folder, StringComparison.Ordinal) ? SceneScript.Parse(copy.ReadText(file), file) : null;
        var island = Math.Max(0, Array.IndexOf(Islands, scene?.Island.All[0] ?? Path.GetFileNameWithoutExtension(file))) + 1;
        using var game = new HeadlessHost(Seed, copy);
        GameInstaller.Install(game.Stage);
        game.Preferences.Set("privacyPolicy", 1);
        if (island > 1)
            game.Stage.Container.Get<IChapter>().GoToChapter(island, island);
        game.Stage.Container.Get<IGameLevel>().GoToLevel(island);
        game.Stage.Container.Get<IScenes>().Exploration();
        Assert.True(game.RunUntil(() => game.Stage.Find<LevelController>() is { IsLevelLoaded: true }, 15), $"the map never opens with {slip}");
        if (scene != null)
        {
            var isOver = false;
            game.SkipTalks();
            game.Stage.SceneContainer.Get<MapTimelineController>().Play("test", scene, callback: () => isOver = true);
            Assert.True(game.RunUntil(() => isOver, scene.Length + 5), $"the scene never ends with {slip}");
        }
        for (var (player, i) = (new StoryPlayer(game, new Random(Seed)), 0); i < 50; i++)
        {
            player.Act();
            game.Run(0.2f);
        }
    }

    /// Numbers and texts that are no names; comments have few of them.
    [GeneratedRegex("""(?<=[:\[,]\s*)("[^"\n]*"|-?\d[\d.]*)(?=\s*[,\]}\n])""")]
    private static partial Regex Values();

    [GeneratedRegex("""(?<=\s\w+=")[^"]*(?=")""")]
    private static partial Regex Attributes();
}
