using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Tutorials;

namespace Cloudlift.Checks;

/// Reads the map's lessons as the game does, and looks whether what they point at and say is there.
public static partial class LessonCheck
{
    const string Table = "library/tutorial.json", Lessons = "lessons/map";
    const int MostWords = 7;

    /// Steps that say nothing without a target of their own.
    static readonly TutorialSubStepKind[] aboutSomething = [TutorialSubStepKind.Tap, TutorialSubStepKind.WaitWhile, TutorialSubStepKind.Hide, TutorialSubStepKind.Show];

    public static IReadOnlyList<Mistake> Run(Folder content, ILibrary library)
    {
        var (mistakes, texts, pictures) = (new List<Mistake>(), new Texts(content), new Pictures(content));
        var windows = typeof(Dialog).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Dialog))).Select(type => type.Name).ToHashSet();
        foreach (var lesson in library.Tutorial.EachItem)
        {
            if (lesson.Label is { Length: > 0 } label && label is not ("SceneLoaded" or "Puzzle_Open") && !(WindowLabel().Match(label) is { Success: true } match && windows.Contains(match.Groups[1].Value)))
                SayInTable(lesson.Id, $"nothing is called \"{label}\": SceneLoaded, Puzzle_Open, or a window's name with _Open or _Close");
            if (lesson.AssetName is not { Length: > 0 } || !content.Exists(ResourceManager.FileOfMapLesson(lesson.AssetName)))
                SayInTable(lesson.Id, $"there is no {ResourceManager.FileOfMapLesson(lesson.AssetName ?? "")}");
            else
                mistakes.Look(ResourceManager.FileOfMapLesson(lesson.AssetName), () => Check(lesson.AssetName, lesson.EpisodeId));
        }
        foreach (var file in Directory.GetFiles(content.Resolve(Lessons)).Select(path => $"{Lessons}/{Path.GetFileName(path)}").Order())
            if (!library.Tutorial.EachItem.Any(lesson => ResourceManager.FileOfMapLesson(lesson.AssetName ?? "") == file))
            {
                mistakes.Add(new(file, 0, 0, "no lesson of tutorial.json uses this file"));
                if (Path.GetFileNameWithoutExtension(file) is var asset && ResourceManager.FileOfMapLesson(asset) == file)
                    mistakes.Look(file, () => Check(asset, episode: 0));
            }
        return mistakes;

        void SayInTable(int id, string reason)
        {
            var table = content.ReadText(Table);
            mistakes.Add(Mistake.In(Table, table, table.IndexOf($"\"id\": {id},", StringComparison.Ordinal), reason));
        }

        void Check(string asset, int episode)
        {
            var file = ResourceManager.FileOfMapLesson(asset);
            var (steps, text) = (TutorialScenario.Read(content, asset).Steps, content.ReadText(file));
            var places = StepBegins().Matches(text);
            for (var i = 0; i < steps.Length; i++)
                foreach (var reason in WrongWith(steps[i], episode))
                    mistakes.Add(Mistake.In(file, text, i < places.Count ? places[i].Index : 0, reason));
        }

        IEnumerable<string> WrongWith(TutorialSubStep step, int episode)
        {
            if (step.Thing != 0 && library.MapItems[step.Thing] is null)
                yield return $"mapItem.json has no thing {step.Thing}";
            else if (step.Thing != 0 && episode != 0 && library.MapItems[step.Thing]!.Chapter != episode)
                yield return $"thing {step.Thing} stands on another island: tutorial.json gives this lesson on island {episode}";
            if (step.Does == TutorialSubStepKind.LookAt && step.Thing == 0)
                yield return "\"lookAt\" needs a \"thing\"";
            if (aboutSomething.Contains(step.Does) && step.Thing == 0 && step.Control == TutorialUid.None)
                yield return $"\"{step.Does}\" needs a \"thing\" or a \"control\"";
            if (!step.WaitsForTap && (step.Room.Length > 0 || step with { Does = default, Thing = 0, Control = default, Delay = 0, EndsWithWindow = false, Room = [] } != new TutorialSubStep()))
                yield return $"only steps that wait for a tap have words and a light, and \"{step.Does}\" doesn't";
            if (step.Room.Length is not (0 or 4))
                yield return "\"room\" is [up, down, left, right]";
            if (step.PortraitPicture is { } portrait && pictures.Find(portrait) is null)
                yield return $"there is no picture {portrait}";
            foreach (var reason in step.Says.Length == 0 ? [] : texts.Missing(step.Says).Concat(texts.LongerThan(MostWords, step.Says)))
                yield return reason;
        }
    }

    [GeneratedRegex(@"^(\w+)_(?:Open|Close)$")]
    private static partial Regex WindowLabel();

    [GeneratedRegex(@"\{\s*""does""")]
    private static partial Regex StepBegins();
}
