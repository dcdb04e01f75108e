using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Timelines;

namespace Cloudlift.Checks;

/// Reads the written scenes as the game does, and looks whether everybody and everything in them exists.
public sealed class SceneCheck
{
    readonly Folder content;
    readonly ILibrary library;
    readonly Pictures pictures;
    readonly Texts texts;
    readonly MapSounds sounds;
    readonly Dictionary<string, GameLevelSettings> islands = [];
    readonly List<Mistake> mistakes = [];

    /// All that can be read, by name.
    readonly Dictionary<string, SceneScript> written = [];

    public static IReadOnlyList<Mistake> Run(Folder content, ILibrary library)
    {
        using var log = Log.Capture();
        var check = new SceneCheck(content, library);
        foreach (var path in Directory.GetFiles(content.Resolve(SceneScript.Folder), "*.jsonc").Order())
        {
            var file = $"{SceneScript.Folder}/{Path.GetFileName(path)}";
            check.mistakes.Look(file, () => check.Check(file));
        }
        check.CheckStory();
        return check.mistakes;
    }

    SceneCheck(Folder content, ILibrary library)
    {
        (this.content, this.library, pictures, texts, sounds) = (content, library, new(content), new(content), new(content));
        // Where a row of the ground is too short, all cells lie elsewhere: that is told with the island.
        foreach (var (_, island) in Islands.Read(content, library))
            if (Array.TrueForAll(island.Ground, row => row.Length == island.Ground[0].Length))
                islands[island.Name] = island;
    }

    /// What the story asks to be played, and the things and puzzles of the islands.
    void CheckStory()
    {
        foreach (var container in library.ActionsContainer.EachItem)
            foreach (var action in container.Actions)
                if (action.Params.GetValueOrDefault("animTrack") is string { Length: > 0 } track && !content.Exists(SceneScript.PathOf(track)))
                    Miss("library/actionsContainer.json", track);
        foreach (var (name, island) in islands)
            foreach (var scene in island.MapObjects.SelectMany(ScenesOf).Concat(island.Puzzles.Select(puzzle => puzzle.Scene).Where(scene => scene.Length > 0)))
                if (!content.Exists(SceneScript.PathOf(scene)))
                    Miss($"map/{name}.json", scene);

        foreach (var (container, chapters) in library.MapItems.EachItem.Select(thing => (Actions: (thing.States ?? []).SelectMany(state => state.Actions), Chapters: new[] { thing.Chapter }))
            .Concat(library.QuestItems.EachItem.Select(quest => (Actions: quest.Tasks.SelectMany(task => task.StartActions.Concat(task.EndActions)), Chapters: quest.ChapterId)))
            .SelectMany(cause => cause.Actions.Where(action => action.Name == "actionsContainer").Select(action => (action.Params.GetValueOrDefault("libId") as int? ?? 0, cause.Chapters))))
            foreach (var action in library.ActionsContainer.GetActions(container) ?? [])
                if (action.Params.GetValueOrDefault("animTrack") is string { Length: > 0 } track)
                    LookWhere("library/actionsContainer.json", track, [.. library.GameLevels.EachItem.Where(level => chapters.Contains(level.ChapterId)).Select(level => level.Asset ?? "")]);
        foreach (var (name, island) in islands)
            foreach (var scene in island.MapObjects.SelectMany(ScenesOf).Concat(island.Puzzles.Select(puzzle => puzzle.Scene)))
                LookWhere($"map/{name}.json", scene, [name]);

        // The player would wait for them for ever.
        foreach (var (name, island) in islands)
            foreach (var loop in island.MapObjects.SelectMany(thing => thing.Scenes).Select(look => look.Loop ?? "").Distinct())
                if (written.TryGetValue(loop, out var script) && Array.Find(script.Script, line => line.Who is { } who && library.CharactersGroup.EachItem.Any(group => group.Characters.Any(one => one.Id == who))) is { } line)
                    mistakes.Add(new(SceneScript.PathOf(loop), line.Place.Line, line.Place.Column, $"{line.Who} walks with the player, and a thing of {name} plays this again and again (\"loop\"): show only others in it, or play it once"));

        static IEnumerable<string> ScenesOf(GameLevelSettings.MapObjectPlace thing) => thing.Sequences.SelectMany(sequence => sequence.Tracks).Select(track => track.Scene)
            .Concat(thing.Scenes.SelectMany(look => new[] { look.Transition, look.Loop }).OfType<string>());

        void LookWhere(string file, string scene, string[] played)
        {
            if (written.TryGetValue(scene, out var script) && played.Length > 0 && !Array.Exists(played, script.Island.Contains))
                Say(file, scene, $"\"{scene}\" is played on {string.Join(" or ", played)}, and written for {string.Join(" and ", script.Island.All)}");
        }

        void Miss(string file, string scene) => Say(file, scene, $"there is no {SceneScript.PathOf(scene)}");

        void Say(string file, string scene, string reason)
        {
            var text = content.ReadText(file);
            mistakes.Add(Mistake.In(file, text, text.IndexOf($"\"{scene}\"", StringComparison.Ordinal), reason));
        }
    }

    void Check(string file)
    {
        var lines = content.ReadText(file).Split('\n');
        var script = written[Path.GetFileNameWithoutExtension(file)] = SceneScript.Parse(content.ReadText(file), file);
        foreach (var island in script.Island.All.Where(island => library.GameLevels.EachItem.All(level => level.Asset != island)))
            Say(new(1, 1), island, $"there is no island \"{island}\"");
        if (script.Island.All.Length == 0)
            Say(new(1, 1), "{", "\"island\" is missing: where does it play?");
        foreach (var line in script.Script)
            foreach (var (word, reason) in WrongWith(line, script))
                Say(line.Place, word, reason);

        // Where the word stands, from there on.
        void Say(FilePlace place, string word, string reason)
        {
            for (var (row, from) = (place.Line - 1, place.Column - 1); row < lines.Length; (row, from) = (row + 1, 0))
                if (lines[row].IndexOf(word, Math.Min(from, lines[row].Length), StringComparison.Ordinal) is >= 0 and var column)
                {
                    mistakes.Add(new(file, row + 1, column + 1, reason));
                    return;
                }
            mistakes.Add(new(file, place.Line, place.Column, reason));
        }
    }

    IEnumerable<GameLevelSettings> IslandsOf(SceneLine line, SceneScript script) =>
        (line.Island is { } own ? [own] : script.Island.All).Where(islands.ContainsKey).Select(name => islands[name]);

    /// Whoever and whatever a line looks at or goes to stands on the island, or comes with another line.
    static bool IsThere(SceneSpot spot, GameLevelSettings island, SceneScript script) =>
        (spot.Name is { } name ? island.Npcs.ContainsKey(name) : Array.Exists(island.MapObjects, place => place.LibId == spot.Number))
        || Array.Exists(script.Script, line => !line.IfHere && (line.Who ?? line.Thing?.Id) == spot.Id && (line.Island is null || line.Island == island.Name));

    IEnumerable<(string Word, string Reason)> WrongWith(SceneLine line, SceneScript script)
    {
        if (line.Subjects.ToArray() is not [_])
            yield return ("{", "a line is about one of who, thing, camera, sound, music, clouds, light and shake");
        if (line.At + line.For > script.Length + 0.001f && line.Says is null)
            yield return ("\"at\"", $"it ends after {line.At + line.For:0.##} s, and the scene after {script.Length:0.##} s");
        if (line.Island is { } only && !script.Island.Contains(only))
            yield return (only, $"the scene isn't played on \"{only}\"");

        if (line is { IfHere: true, Who: null })
            yield return ("\"ifHere\"", "only people may be elsewhere");
        if (line.Who is { } who && pictures.Find($"people/{library.Npc.PersonOf(who)}_stand") is null)
            yield return (who, $"nobody is called \"{who}\"");
        else if (line is { Who: not null, Does: { } does } && pictures.Find($"people/{library.Npc.PersonOf(line.Who)}_{does}") is null && pictures.Find($"people_acting/{library.Npc.PersonOf(line.Who)}_{does}") is null)
            yield return (does, $"{line.Who} has no picture \"{does}\"");
        else if (line is { Who: { } guest, IfHere: false } && line == Array.Find(script.Script, other => other.Who == guest) && !Array.Exists(script.Script, other => other.Who == guest && (other.To ?? other.With) != null)
            && IslandsOf(line, script).FirstOrDefault(island => !island.Npcs.ContainsKey(guest)) is { } elsewhere)
            yield return (guest, $"{guest} isn't on {elsewhere.Name}, and nobody would see them: say where they stand (\"to\")");
        if (line.Thing is { Name: null } thing)
            if (library.MapItems[thing.Number] is null)
                yield return ($"{thing.Number}", $"mapItem.json has no thing {thing.Number}");
            else if (Array.TrueForAll(script.Island.All, islands.ContainsKey) && !IslandsOf(line, script).Any(island => Array.Exists(island.MapObjects, place => place.LibId == thing.Number)))
                yield return ($"{thing.Number}", $"{thing.Number} doesn't stand on the island of this scene");
            else if (line.Look is { Name: null, Cells: null } number && library.MapItems[thing.Number]!.States is { } looks && !Array.Exists(looks, state => state.VisualOrder == number.Number)
                && !IslandsOf(line, script).Any(island => pictures.Find($"objects_{island.GameLevel}/{thing.Number}_{number.Number}") != null))
                yield return ("\"look\"", $"{thing.Number} has no look {number.Number}: players would see a yellow square");
        if (line.Look is { Name: { } look } && pictures.Find(look) is null)
            yield return (look, $"there is no picture \"{look}\"");
        if (line is { Thing.Name: { } name, Look: null } && !Array.Exists(script.Script, other => other.Thing?.Name == name && other.Look != null))
            yield return (name, $"no line says how \"{name}\" looks");

        if ((line.To ?? line.With) is { Cells: null } goal && goal.Id == (line.Who ?? line.Thing?.Id))
            yield return (line.To != null ? "\"to\"" : "\"with\"", "nothing can go by its own place: name cells, or somebody else");
        else if ((line.To ?? line.With) is { Cells: null } other && Array.Exists(script.Script, back => back.At == line.At
            && (back.Who ?? back.Thing?.Id) == other.Id && (back.To ?? back.With) is { Cells: null } mine && mine.Id == (line.Who ?? line.Thing?.Id)))
            yield return (line.To != null ? "\"to\"" : "\"with\"", $"{other.Id} goes by the same one's place at this moment: name cells for one of them");
        foreach (var spot in new[] { line.To, line.With, line.Looks, line.Camera })
            if (spot?.Cells is { } cells)
            {
                foreach (var island in line.Island is { } own ? [own] : script.Island.All)
                    foreach (var cell in cells)
                        if (islands.TryGetValue(island, out var settings) && line.Thing is null && !settings.AllCells.Contains(cell))
                            yield return ($"{cell.X}, {cell.Y}", $"[{cell.X}, {cell.Y}] lies outside of {island}");
                        else if (settings != null && line is { Who: not null, Up: null } && spot == line.To && !GameLevelSettings.Cells(settings.Ground).Any(ground => ground.Cell == cell))
                            yield return ($"{cell.X}, {cell.Y}", $"{line.Who} would stand in the water at [{cell.X}, {cell.Y}]");
            }
            else if (spot is { Name: null } && library.MapItems[spot.Number] is null)
                yield return ($"{spot.Number}", $"mapItem.json has no thing {spot.Number}");
            else if (spot != null && IslandsOf(line, script).FirstOrDefault(island => !IsThere(spot, island, script)) is { } without && !(spot == line.Looks && spot.Name is "left" or "right")
                && (spot.Name is null || Array.Exists(script.Script, known => known.Who == spot.Name || known.Thing?.Name == spot.Name)))
                yield return (spot.Id, $"{spot.Id} {(spot.Name is null ? "doesn't stand" : "isn't always")} on {without.Name}: the scene would be left out");
            else if (spot is { Name: { } other } && !(spot == line.Looks && other is "left" or "right") && !Array.Exists(script.Script, known => known.Who == other || known.Thing?.Name == other))
                yield return (other, $"nobody and nothing in this scene is called \"{other}\"");

        if (line.Says is { } text)
            foreach (var reason in texts.Missing(text))
                yield return (text, reason);
        if (line.Sound is { } sound and not "*" && sounds.Neither(sound) is { } silence)
            yield return (sound, silence);
        if (line.Music is { } music && !content.Exists($"sounds/music/{music}.ogg"))
            yield return (music, $"there is no music \"{music}\"");
        if (line.Clouds is { } region)
            foreach (var island in script.Island.All)
                if (islands.TryGetValue(island, out var settings) && !GameLevelSettings.Cells(settings.Clouds).Any(cloud => cloud.Letter == '0' + region))
                    yield return ($"{region}", $"{island} has no clouds {region}");
    }
}
