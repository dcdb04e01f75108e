using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Map.Field;
using Cloudlift.Game.Map.Objects;
using Cloudlift.Game.Map.Tutorials;
using Cloudlift.Game.Map.Windows.Building;
using Cloudlift.Game.Model;

namespace Cloudlift.Gallery.Pages;

/// Gives a lesson of the map as its file says, whoever has had it already.
sealed class Teacher(string lesson, bool isRussian) : Component
{
    [Inject] readonly AssetStore assets = null!;
    [Inject] readonly ILocalizationController localization = null!;
    [Inject] readonly IQuestController quests = null!;
    [Inject] readonly IMission mission = null!;

    protected override void Created() => localization.SelectLanguage(isRussian ? "ru" : "en");

    public void Begin() => Object.Add(new SceneObject("Lesson", new TutorialStep(0, TutorialScenario.Read(assets.Content, lesson), new(null, quests, mission, 0), isInWindow: true)));
}

abstract class LookLesson(string lesson, bool isRussian) : LookOnTheMap
{
    protected virtual Dialog? Open(ObjectsController things) => null;

    protected override IEnumerator<Wait> Play(SceneObject map)
    {
        var teacher = map.Add(new Teacher(lesson, isRussian));
        yield return Wait.Seconds(0.5f);
        if (Open(map.Stage!.Find<ObjectsController>()!) is { } window)
        {
            map.Stage.Find("Windows")!.Need<DialogsController>().ShowDialogAsync(window);
            yield return Wait.Seconds(1.5f);
        }
        teacher.Begin();
    }
}

/// Any lesson by the name of its file, on its island without clouds: `Designer page Lessons:way`, or `Lessons:way@ru` in Russian.
/// When the file is saved the lesson begins anew.
sealed class Lessons(string lesson = "way") : LookLesson(lesson.Split('@')[0], lesson.EndsWith("@ru", StringComparison.Ordinal))
{
    [Inject] readonly ILibrary library = null!;
    [Inject] readonly Stage stage = null!;

    string Name => lesson.Split('@')[0];

    protected override string Island => library.Tutorial.EachItem.FirstOrDefault(each => each.AssetName == Name) is { EpisodeId: > 0 and var episode }
        ? library.GameLevels.LevelAsset(library.GameLevels.GetMainLevelForChapter(episode)) : base.Island;

    public override IEnumerable<SceneObject> Build()
    {
        TutorialScenario.Read(assets.Content, Name);
        return base.Build().Append(new SceneObject("Saved", new WhenSaved(ResourceManager.FileOfMapLesson(Name), _ =>
        {
            TutorialScenario.Read(assets.Content, Name);
            PageList.OpenAnew(stage.SceneName, stage);
        })));
    }

    protected override Dialog? Open(ObjectsController things)
    {
        var clouds = stage.SceneContainer.Get<CloudTilemapController>();
        clouds.OpenClouds(clouds.Regions.Select(region => region.Cells[0]).ToArray());
        return null;
    }
}

sealed class LookLessonWay(bool isRussian) : LookLesson("way", isRussian);
sealed class LookLessonFirstStar(bool isRussian) : LookLesson("first-star", isRussian);
sealed class LookLessonStars(bool isRussian) : LookLesson("stars", isRussian);

sealed class LookLessonPicture(bool isRussian) : LookLesson("picture", isRussian)
{
    public override IEnumerable<SceneObject> Build()
    {
        if (collections.IsEmpty)
            collections.AddCollectionItem(1101);
        return base.Build();
    }
}

sealed class LookLessonKettle(bool isRussian) : LookLesson("kettle", isRussian)
{
    public override IEnumerable<SceneObject> Build()
    {
        payable.ApplyReward(Reward.CreateWithItems([new(51, 2), new(52, 1)]));
        return base.Build();
    }
}

sealed class LookLessonBuild(bool isRussian) : LookLesson("build", isRussian)
{
    public override float SecondsToPicture => 7;

    protected override Dialog Open(ObjectsController things) => new BuildingWindow(things[3]);
}

sealed class LookLessonPuzzle(bool isRussian) : PuzzlePage("Kettle", 111)
{
    public override float SecondsToPicture => 10;

    protected override IEnumerable<Component> More(GameLevelSettings island)
    {
        var teacher = new Teacher("puzzle", isRussian);
        return [.. base.More(island), teacher, new Later(8, teacher.Begin)];
    }

    sealed class Later(float seconds, Action what) : Component
    {
        protected override void Started() => After(seconds, what);
    }
}
