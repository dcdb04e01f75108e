using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Analytics;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Windows;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// What the board, or the player beside it, has to say to the session.
public enum BoardMessage { None, Victory, NoSteps, ForceFail, PauseGame }

/// Stands between the board and the session: takes along what the board says, and lets it rest while a window is open.
public sealed class Match3SceneController : Component, IInstaller, IUpdated
{
    [Inject] readonly Board board = null!;
    [Inject] readonly IMissionEvents missionEvents = null!;
    [Inject] readonly IDialogsController dialogsController = null!;
    [Inject(Optional = true)] readonly IAnalyticsController? analyticsController = null;

    SceneObject leave = null!, settings = null!, tapToSkipCover = null!;
    readonly SceneObject above = Corner(Anchors.TopRight), below = Corner(Anchors.BottomRight);
    bool isPlayed, isResting, gameOver;

    /// The last one that was not taken yet.
    public BoardMessage Message { get; private set; }
    public bool HasMessage => Message != BoardMessage.None;

    /// The player has spent something: a move, or a booster. Before that the way out is free, and its sign says so.
    public bool HasBegun { get; private set; }

    public static SceneObject Build()
    {
        var controller = new Match3SceneController();
        controller.tapToSkipCover = new("TapToSkipCover", Area.Fill(), new InvisibleButton(() => controller.IsSkipped = true),
            Text("TAP_TO_SKIP", Style.Heavy, Style.Light, Style.Dusk));
        controller.tapToSkipCover.Active = false;
        controller.leave = RoundButton("icon_pause", controller.PauseGame, size: 104).Corner(Anchors.TopRight, 36);
        SignOf(controller.leave).Name = "interface/icon_exit";
        var finish = new MissionFinishHandler
        {
            OnGameVictory = () => controller.Say(BoardMessage.Victory),
            OnGameDefeat = () => controller.Say(BoardMessage.NoSteps),
            OnGameForceDefeat = () => controller.Say(BoardMessage.ForceFail),
        };
        return new("Match3SceneController", new Canvas { SortingOrder = Layers.Hud }, controller, finish,
            controller.above.With(controller.leave, controller.settings = SettingsPanel.Build().At(Anchors.TopRight, -88, -204)),
            controller.below.With(GUISkinController.Build().At(Anchors.BottomRight, -88, 88)), controller.tapToSkipCover);
    }

    /// Buttons change their size by themselves when pressed: what they hang on is made larger.
    static SceneObject Corner(Anchors place) => new SceneObject("Corner", new Area()).At(place);

    public void Install(Container container) => container.Bind(this);

    static Picture SignOf(SceneObject button) => button.Child("Icon")!.Need<Picture>();

    /// The player may move from now on.
    public void StartPlay()
    {
        isPlayed = true;
        missionEvents.OnMoveChanged += _ => Begin();
        board.LifeTime.Play();
    }

    public void Begin()
    {
        HasBegun = true;
        SignOf(leave).Name = "interface/icon_pause";
    }

    /// What follows a victory takes its time: a tap anywhere ends it.
    public void OfferSkip() => tapToSkipCover.Active = true;

    public bool IsSkipped { get; private set; }

    public BoardMessage TakeMessage()
    {
        var message = Message;
        Message = BoardMessage.None;
        return message;
    }

    protected override void Created()
    {
        if (Stage.Find<LevelHud>() is { } hud)
        {
            hud.SayBelow(Area.Of(tapToSkipCover.Children[0]));
            hud.Grow(above);
            hud.Grow(below);
        }
        missionEvents.OnMissionGoalsDone += () => leave.Active = settings.Active = false;
        board.World.System<AnalyticSystem>().OnM3MovesBuy += data => analyticsController?.OnM3MovesBuy(data);
    }

    protected override void Destroyed() => Time.Scale = 1;

    void PauseGame()
    {
        analyticsController?.TechEvent(new AnalyticsButtonClick("SettingsController", "ShowExitRestartDialog"));
        // What the board has said in the same frame counts.
        if (!HasMessage)
            Say(BoardMessage.PauseGame);
    }

    void Say(BoardMessage message)
    {
        Message = message;
        // Time stands still below windows until something like an end has come: from then on only the board rests.
        gameOver |= message != BoardMessage.NoSteps;
    }

    void IUpdated.Update()
    {
        if (!isPlayed || dialogsController.IsAnyDialogActive == isResting)
            return;
        isResting = !isResting;
        if (isResting)
            board.LifeTime.Pause();
        else
            board.LifeTime.Play();
        Time.Scale = isResting && !gameOver ? 0 : 1;
    }
}
