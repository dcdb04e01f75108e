using System.Numerics;
using System.Reflection;
using System.Text.Json;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Puzzles;

namespace Cloudlift.Checks;

/// Solves the puzzles of all islands, and looks whether what they are made of is there.
public sealed partial class PuzzleCheck
{
    /// Half the width of the view for each half of its height.
    const float Aspect = 16 / 9f;

    readonly string file, text;
    readonly Folder content;
    readonly ILibrary library;
    readonly GameLevelSettings island;
    readonly Pictures pictures;
    readonly Texts texts;
    readonly MapSounds sounds;
    readonly List<Mistake> mistakes;

    public static IReadOnlyList<Mistake> Run(Folder content, ILibrary library)
    {
        var (mistakes, pictures, texts, sounds) = (new List<Mistake>(), new Pictures(content), new Texts(content), new MapSounds(content));
        foreach (var (file, island) in Islands.Read(content, library))
            mistakes.Look(file, new PuzzleCheck(content, pictures, texts, sounds, library, file, island, mistakes).CheckAll);
        return mistakes;
    }

    /// One line each: how many touches the shortest way takes.
    public static IEnumerable<string> Ways(Folder content, ILibrary library) =>
        from level in Islands.Read(content, library)
        where level.Island.Puzzles.Length > 0
        select $"{Path.GetFileNameWithoutExtension(level.File)}: " + string.Join(", ", level.Island.Puzzles.Select(puzzle => $"{puzzle.Kind.ToString().ToLowerInvariant()} {puzzle.Thing} in {new PuzzleSolver(puzzle).Solve()?.Length} touches"));

    PuzzleCheck(Folder content, Pictures pictures, Texts texts, MapSounds sounds, ILibrary library, string file, GameLevelSettings island, List<Mistake> mistakes)
    {
        (this.content, this.pictures, this.texts, this.sounds, this.library, this.file, this.island, this.mistakes) = (content, pictures, texts, sounds, library, file, island, mistakes);
        text = content.ReadText(file);
    }

    void CheckAll()
    {
        using var log = Log.Capture(); // of pictures that aren't there
        var begins = PuzzleBegins().Matches(text);
        for (var i = 0; i < island.Puzzles.Length; i++)
            Check(island.Puzzles[i], i < begins.Count ? begins[i].Index : 0);
    }

    void Say(int at, string reason) => mistakes.Add(Mistake.In(file, text, at, reason));

    void Check(PuzzlePlace puzzle, int at)
    {
        var (before, states) = (mistakes.Count, library.MapItems[(int)puzzle.Thing]?.States);
        if (!Array.Exists(island.MapObjects, place => place.QuestItem == puzzle.Thing))
            Say(at, $"no thing {puzzle.Thing} stands on this island");
        else if (states is null || (uint)puzzle.State >= states.Length)
            Say(at, $"{puzzle.Thing} has no state {puzzle.State} in which it could begin");
        else if (!puzzle.IsOfThings && !states[puzzle.State].Cost.IsEmpty)
            Say(at, $"state {puzzle.State} of {puzzle.Thing} has a price: who has solved the puzzle couldn't pay it");
        else if (states[puzzle.State].Actions.Length == 0)
            Say(at, $"nothing comes of it: state {puzzle.State} of {puzzle.Thing} has no actions");
        if (puzzle.Player is { } cell && !island.WalkableCells.Contains(cell))
            Say(at, $"nobody can stand at {cell.X}, {cell.Y}, where \"player\" sends them");
        string[] own = puzzle.Text.Length > 0 ? [puzzle.Text + "_HELP", puzzle.Text + "_HINT"] : [];
        foreach (var reason in puzzle.Parts.Concat(puzzle.Decoys).SelectMany(part => part.Messages.Select(message => message.Hint).Append(part.Hint)).Where(key => key.Length > 0).Distinct().Concat(own).SelectMany(texts.Missing))
            Say(at, reason);
        foreach (var name in puzzle.Parts.Concat(puzzle.Decoys).Select(part => part.Sound ?? "").Concat([puzzle.Sound, puzzle.RightSound, puzzle.BackSound, puzzle.SolvedSound]).Where(name => name.Length > 0).Distinct())
            if (sounds.NotOnce(name) is { } silence)
                Say(at, silence);
        foreach (var reason in Ignored(puzzle, new(puzzle.Kind, puzzle.Thing), puzzle.Kind))
            Say(at, reason);
        PuzzlePartPlace[] all = [.. puzzle.Parts, .. puzzle.Decoys];
        var begins = PartBegins().Matches(text[at..]);
        for (var i = 0; i < all.Length; i++)
            foreach (var reason in Ignored(all[i], new(), puzzle.Kind).Concat(WrongWith(puzzle, all[i])))
                Say(i < begins.Count ? at + begins[i].Index : at, reason);
        if (mistakes.Count > before)
            return;
        if (new PuzzleSolver(puzzle).Solve() is not { } touches)
            Say(at, $"the puzzle of {puzzle.Thing} can't be solved, whatever one touches");
        else if (touches.Length == 0)
            Say(at, $"the puzzle of {puzzle.Thing} is solved before anybody touches it");
    }

    /// What is written there, but for another kind of puzzle.
    static IEnumerable<string> Ignored<T>(T written, T usual, PuzzleKind kind) =>
        from word in typeof(T).GetProperties()
        where word.GetCustomAttribute<OnlyForAttribute>() is { } only && !only.Kinds.Contains(kind)
        let value = word.GetValue(written)
        where value is Array list ? list.Length > 0 : !Equals(value, word.GetValue(usual))
        select $"\"{JsonNamingPolicy.CamelCase.ConvertName(word.Name)}\" does nothing in a puzzle of the kind \"{JsonNamingPolicy.CamelCase.ConvertName($"{kind}")}\"";

    IEnumerable<string> WrongWith(PuzzlePlace puzzle, PuzzlePartPlace part)
    {
        if (puzzle.IsOfThings)
        {
            if (!Array.Exists(island.MapObjects, place => place.QuestItem == part.Thing))
                yield return $"no thing {part.Thing} stands on this island";
            yield break;
        }
        var endings = part.Turns.Length > 0 || part.Changes.Length > 0 ? [""] : puzzle.Looks;
        foreach (var name in endings.Select(ending => part.Picture + ending))
            if (pictures.Find($"objects_{island.GameLevel}/{name}") is null)
                yield return $"there is no picture \"{name}\"";
        if (part.Changes.Any(number => number < 1 || number > puzzle.Parts.Length))
            yield return $"\"changes\" counts the {puzzle.Parts.Length} parts from 1";
        var count = part.Turns.Length > 0 ? part.Turns.Length : puzzle.Looks.Length;
        if (part.First < 0 || part.First >= count || part.Changes.Length == 0 && (part.Right ?? puzzle.Right) >= count)
            yield return $"it has only the states 0 to {count - 1}";
        if (Array.Find(island.MapObjects, place => place.QuestItem == puzzle.Thing) is not { } thing)
            yield break;
        var foot = (part.At is { } cell ? ExplorationTilePosition.CellCenterToWorld(cell) : thing.Position) + part.Shift;
        var away = Vector2.Abs(foot + new Vector2(0, part.Up) - thing.Position - puzzle.View);
        if (away.X > puzzle.Zoom * Aspect || away.Y > puzzle.Zoom)
            yield return "nobody gets to it: it lies outside of what the camera shows";
        if (part.Walks && !Vector2IntHelper.GetAdjacentXY(ExplorationTilePosition.WorldToCell(foot)).Any(island.WalkableCells.Contains))
            yield return "nobody gets to it: there is no ground beside it to stand on";
    }

    [GeneratedRegex("\"kind\": *\"")]
    private static partial Regex PuzzleBegins();

    [GeneratedRegex("\\{ *\"(picture|thing)\"")]
    private static partial Regex PartBegins();
}
