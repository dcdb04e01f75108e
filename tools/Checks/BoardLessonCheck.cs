using Cloudlift.Engine.Assets;
using Cloudlift.Game;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3.Tutorials;

namespace Cloudlift.Checks;

/// Reads the lessons on the board as the game does, and looks for what they name.
public static class BoardLessonCheck
{
    const string Table = "library/tutorialM3.json", Lessons = "lessons/board";

    public static IReadOnlyList<Mistake> Run(Folder content, ILibrary library)
    {
        var (mistakes, texts, table) = (new List<Mistake>(), new Texts(content), content.ReadText(Table));
        string[] given = [.. library.M3Tutorial.EachItem.Select(item => item.AssetName ?? "").Distinct()];
        foreach (var asset in given)
            if (!content.Exists(ResourceManager.FileOfBoardLesson(asset)))
                mistakes.Add(Mistake.In(Table, table, table.IndexOf($"\"{asset}\"", StringComparison.Ordinal), $"there is no {ResourceManager.FileOfBoardLesson(asset)}"));
        foreach (var file in Directory.GetFiles(content.Resolve(Lessons)).Select(path => $"{Lessons}/{Path.GetFileName(path)}").Order())
        {
            if (!given.Select(ResourceManager.FileOfBoardLesson).Contains(file))
                mistakes.Add(new(file, 0, 0, "no lesson of tutorialM3.json uses this file"));
            mistakes.Look(file, () => Check(content.ReadText(file), file, texts, mistakes.Add));
        }
        return mistakes;
    }

    static void Check(string text, string file, Texts texts, Action<Mistake> report)
    {
        var lesson = BoardLesson.Parse(text, file);
        if (lesson.Steps.Length == 0)
            report(new(file, 0, 0, "The lesson has no steps"));
        var at = 0;
        foreach (var step in lesson.Steps)
        {
            // Steps stand one after the other, each with its own words.
            var found = step.Say == "" ? -1 : text.IndexOf($"\"{step.Say}\"", at, StringComparison.Ordinal);
            at = Math.Max(at, found);
            if (step.Mistake is { } reason)
                report(Mistake.In(file, text, at, reason));
            foreach (var missing in step.Say == "" ? [] : texts.Missing(step.Say))
                report(Mistake.In(file, text, at, missing));
        }
    }
}
