using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Session;

/// One attempt at one level, from the wish to play it until the player is back on the map. It is kept while scenes change.
public sealed class GameSession(int missionId) : Component, ILevelSession
{
    public const string GameSessionObjectName = "sessionData";

    [Inject] readonly IPayable payable = null!;
    [Inject] readonly IPreloaderController preloader = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly IDialogsController dialogsController = null!;

    // On the board only.
    [Inject(Optional = true)] readonly Board board = null!;
    [Inject(Optional = true)] readonly Match3SceneController scene = null!;

    string stateName = "(none)";
    bool isBuilt, isBroken;

    public int MissionId => missionId;

    /// The player is short of energy for something on the map, and a level is how to get it.
    public bool IsNoEnergyStart { get; private init; }

    /// The player wants to play. Whoever is about to already goes on with that.
    public static GameSession CreateStartSession(Stage stage, int missionId, bool isNoEnergyStart = false)
    {
        if (stage.Find<GameSession>() is { } running)
            return running;
        var session = new GameSession(missionId) { IsNoEnergyStart = isNoEnergyStart };
        stage.Keep(stage.Place(new SceneObject(GameSessionObjectName, session)));
        return session;
    }

    public void LevelBuilt(LevelXml level) => isBuilt = true;
    public void LevelFailed() => isBroken = true;

    protected override void Created() => Stage.Container.Bind<ILevelSession>(this);
    protected override void Started() => Run(Attempt());

    protected override void Destroyed()
    {
        if (Stage.Container.Find<ILevelSession>() == this)
            Stage.Container.Unbind<ILevelSession>();
    }

    void KillSession() => Object.Destroy();

    void Note(string state)
    {
        Log.Info($"{Time.Frame}. {nameof(GameSession)}: {stateName} >> {state}");
        stateName = state;
    }

    IEnumerator<Wait> Attempt()
    {
        Note("EnterMissionState");
        if (!payable.HasHearts)
        {
            Note("NoHeartsState");
            transactionController.StartVisualTransaction(new NoHeartsActionData());
            KillSession();
            yield break;
        }

        Note("EnterDialogState");
        var window = dialogsController.ShowDialogAsync(new EnterLevelWindow(missionId), DialogSource.Session);
        preloader.PreloadToM3(missionId, isFull: false);
        yield return Wait.Until(() => window.IsClosed);
        if (!window.IsMissionStarted)
        {
            preloader.ClosePreloader();
            KillSession();
            yield break;
        }

        Note("MissionStartState");
        preloader.PreloadToM3(missionId, isFull: true);
        yield return Wait.Until(() => isBroken || isBuilt && !preloader.IsPreloaderActive);
        if (!isBroken)
            yield return Wait.For(Play());
        preloader.PreloadToMap();
        KillSession();
    }

    IEnumerator<Wait> Play()
    {
        var isShown = false;
        board.Camera.OnFirstShowFinished += () => isShown = true;
        board.Camera.ShowFields();
        yield return Wait.Until(() => isShown);

        Note("FirstIdleState");
        var touch = board.World.System<TouchControlSystem>();
        touch.InputEnabled = true;
        scene.StartPlay();
        var moves = board.Mission.MovesCount;
        yield return Wait.Until(() => board.Mission.MovesCount != moves || scene.Message != BoardMessage.None);
        touch.FirstIdle = false;
        if (scene.Message == BoardMessage.PauseGame)
            yield break;
        transactionController.StartTransaction(M3NeedSpendHeartTransaction.Create(true));
        transactionController.StartTransaction(SetMatch3StateTransaction.Create(true));
        transactionController.StartTransaction(M3StartMissionTransaction.Create(missionId, Reward.CreateEmpty(), []));

        Note("IdleSessionState");
        yield return Wait.Until(() => scene.Message != BoardMessage.None);
        var isVictory = scene.Message == BoardMessage.Victory;
        Note(isVictory ? "VictoryState" : "LoseState");
        transactionController.StartTransaction(M3NeedSpendHeartTransaction.Create(false));
        transactionController.StartTransaction(SetMatch3StateTransaction.Create(false));
        transactionController.StartTransaction(M3FinishMissionTransaction.Create(missionId, board.Mission.MovesCount, isVictory, [], isVictory ? "win" : "fail", []));
        var end = dialogsController.ShowDialogAsync(new EndLevelWindow(isVictory), DialogSource.Session);
        yield return Wait.Until(() => end.IsClosed);
    }
}
