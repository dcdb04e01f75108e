using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.VisualActions;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Tests.Session;

public sealed class SceneChangeTests : IDisposable
{
    readonly HeadlessHost host = new();
    readonly List<string> seen = [];

    public SceneChangeTests()
    {
        GameInstaller.Install(host.Stage);
        host.Open(Exploration("Kettle Rock"));
    }

    public void Dispose() => host.Dispose();

    SceneDefinition Exploration(string name) => new(name, () => [new SceneObject("VisualActions", new Travels(Exploration, seen))]);

    /// From the map to a level and back, in one routine.
    sealed class Session(SceneDefinition map, List<string> seen) : Component
    {
        [Inject(Optional = true)] readonly Board? board = null;

        protected override void Created()
        {
            Stage.Keep(Object);
            Run(Play());
        }

        IEnumerator<Wait> Play()
        {
            seen.Add($"asks on {Stage.SceneName}");
            Stage.Load(BoardScene.Create(new LevelLoader("plain")));
            yield return Wait.Until(() => board != null);
            seen.Add($"plays on {Stage.SceneName}");
            Stage.Load(map);
            yield return Wait.Until(() => board == null);
            seen.Add($"is back on {Stage.SceneName}");
            Object.Destroy();
        }
    }

    sealed class Travels(Func<string, SceneDefinition> exploration, List<string> seen) : Component
    {
        protected override void Created()
        {
            var visualActions = new VisualActionsController();
            visualActions.Plays<LocationChangeActionData>(LocationChangeVisual);
            visualActions.Plays<StopMusicActionData>(StopMusicVisual);
            Object.Add(visualActions);
        }

        IEnumerator<Wait> LocationChangeVisual(LocationChangeActionData data)
        {
            seen.Add($"leaves {Stage.SceneName}");
            Stage.Load(exploration("Letterfall"));
            yield return Wait.Until(() => false);
        }

        IEnumerator<Wait> StopMusicVisual(StopMusicActionData data)
        {
            seen.Add($"music stops on {Stage.SceneName}");
            yield break;
        }
    }

    [Fact]
    public void A_session_outlives_its_scenes()
    {
        host.Stage.Place(new SceneObject("Session", new Session(Exploration("Kettle Rock"), seen)));
        host.Run(3);
        Assert.Equal(["asks on Kettle Rock", "plays on Match3", "is back on Kettle Rock"], seen);
    }

    [Fact]
    public void A_journey_goes_on_in_the_next_scene()
    {
        host.Stage.Container.Get<IActionContainer>().AddVisualData([new LocationChangeActionData(2, "pier", true), new StopMusicActionData()], instant: false);
        host.Run(1);
        Assert.Equal(["leaves Kettle Rock", "music stops on Letterfall"], seen);
    }
}
