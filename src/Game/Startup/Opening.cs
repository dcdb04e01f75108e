using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Map;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;

namespace Cloudlift.Game.Startup;

/// The first picture stays until there is another one to see: the map, or the page on which the story begins. Nothing flashes up between them.
public sealed class Opening : Component, ICover
{
    const float FadeTime = 0.5f, LongestStay = 1.5f;

    readonly Group group = new();

    bool ICover.IsClosed => group.Opacity > 0.5f;

    /// Before the map is asked for.
    public static void Begin(Stage stage)
    {
        var opening = new Opening();
        stage.Keep(stage.Place(StartPicture.Build(Layers.Curtain, like: stage.Find<StartPicture>()).With(opening, opening.group)));
    }

    protected override void Started() => Run(Leave());

    IEnumerator<Wait> Leave()
    {
        yield return Wait.Until(() => Stage.Find<LevelController>() is { IsLevelLoaded: true } || Stage.Find<Dialog>() != null);
        for (var stayed = 0f; stayed < LongestStay && IsStoryAboutToBegin; stayed += Time.UnscaledDelta)
            yield return Wait.Frame;
        for (var left = 1f; left > 0; left -= Time.UnscaledDelta / FadeTime)
        {
            (group.Opacity, group.TakesPointer) = (left, false);
            yield return Wait.Frame;
        }
        // What was needed once, to put the game together, takes as much memory as half an island.
        foreach (var part in Object.Children)
            part.Active = false;
        yield return Wait.Frame;
        yield return Wait.Frame;
        Stage.Container.Find<Renderer>()?.GiveBack();
        Object.Destroy();
    }

    /// A scene that plays already is not to be missed.
    bool IsStoryAboutToBegin => Stage.SceneContainer.Find<ITimelineDispatcher>() is not { IsPlaying: true } && Stage.Find<Dialog>() switch
    {
        ComicsWindow story => !story.HasPage,
        GoodNightWindow end => !end.IsSeen,
        var other => other is null && Stage.Container.Get<IActionContainer>().HasData,
    };
}
