using System.Numerics;
using System.Text.RegularExpressions;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using Cloudlift.Game.Tests.Map;

namespace Cloudlift.Game.Tests.Session;

/// The whole game on its map, played through its windows by clicks.
sealed class PlayedGame : IDisposable
{
    public readonly HeadlessHost Host;

    /// <param name="moves">of every level</param>
    /// <param name="goal">red ones to collect</param>
    /// <param name="hasLessons">only where they are what it is about: players who know everything need none</param>
    public PlayedGame(int moves = 15, int goal = 15, Folder? data = null, int seed = 1, bool hasLessons = false)
    {
        Host = new(seed, data: data);
        Host.Stage.Container.Bind<TimeProvider>(new TestClock());
        GameInstaller.Install(Host.Stage);
        Host.Stage.Container.Get<ProjectPreferences>().BlockM3Tutorial = !hasLessons;
        var level = FirstLevel(moves, goal);
        foreach (var mission in Host.Stage.Container.Get<LibMissions>().EachItem)
            SetLevel(mission.Asset, level);
        Host.Begin();
        WaitForMap();
    }

    /// The shipped one, with these moves and so many red ones to collect.
    public string FirstLevel(int moves = 15, int goal = 15) =>
        Regex.Replace(Regex.Replace(Host.Assets.Content.ReadText("levels/1.xml"), "LevelMoves=\"\\d+\"", $"LevelMoves=\"{moves}\""), "Count=\"\\d+\"", $"Count=\"{goal}\"");

    public Stage Stage => Host.Stage;
    public IPayable Payable => Get<IPayable>();
    public int Hearts => Payable.GetHeartsAmount();
    public int this[int item] => Payable.GetItemAmount(item);
    public int Mission => Get<IMission>().MissionId;

    public Board? Board => Stage.Find<WorldBridge>()?.Board;
    public bool IsOnMap => Stage.SceneName == GameScenes.ExplorationName && !Get<IPreloaderController>().IsPreloaderActive;
    public bool IsPlayed => Board is { } board && board.LifeTime.Phase == ComponentType.Of<LtMainLoopComponent>();

    public T Get<T>() where T : class => Stage.Container.Get<T>();

    public void SetLevel(string asset, string text) => Host.Assets.Catalogue.Add(ResourceManager.FileOfLevel(asset), () => text);

    /// Clicks it as soon as it is there and has come to rest.
    public void Click(string name)
    {
        Assert.True(Host.RunUntil(() => Stage.Find(name) != null, 15), $"There is no {name}");
        Host.Run(0.5f);
        Host.Tap(PlaceOf(Stage.Find(name)!));
    }

    public static Vector2 PlaceOf(SceneObject part) => Area.Of(part.Get<IClickTarget>() is null ? part.GetBelow<Button>()?.Object ?? part : part).ScreenBounds.Centre;

    public void EnterLevel()
    {
        Click("PlayButton");
        Click("PLAY");
        Assert.True(Host.RunUntil(() => IsPlayed, 15));
    }

    /// Makes what the game would hint until a window asks something.
    public void Play()
    {
        var (dialogs, player) = (Stage.Find<DialogsController>()!, new M3TestAdapter(Board!));
        Assert.True(Host.RunUntil(() =>
        {
            if (IsPlayed && player.CanMakeTurn)
                player.MakeHintedMove();
            return dialogs.IsAnyDialogActive;
        }, 300));
    }

    /// The island may have something to tell first.
    public void WaitForMap()
    {
        Assert.True(Host.RunUntil(() => IsOnMap, 15));
        Host.Run(0.5f);
        Host.SkipTalks();
    }

    public void Dispose() => Host.Dispose();
}
