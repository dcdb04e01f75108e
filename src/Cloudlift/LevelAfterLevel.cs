using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound.Music;
using Cloudlift.Game;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Match3.Levels;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift;

/// Plays one level after the other while there is no map to come from: always the first one that was not won yet.
/// What a level pays is the player's at once, and waits for the map.
/// Deleting this file and its line in Program.cs takes it out again.
sealed class LevelAfterLevel : Component, IInstaller, ILevelSession, IMatch3Preferences
{
    [Inject] readonly Board board = null!;
    [Inject] readonly IMissionEvents mission = null!;
    [Inject] readonly MusicController music = null!;
    [Inject] readonly IGuiSoundDispatcher sounds = null!;
    [Inject] readonly IResourceManager resources = null!;
    [Inject] readonly LibMissions missions = null!;
    [Inject] readonly LibItems items = null!;
    [Inject] readonly ITransactionController transactions = null!;

    readonly SceneObject curtain = new("Curtain", Area.Fill(), new Group { TakesPointer = false }, new Patch { Color = Match3GUIBackground.Sky });

    public static SceneDefinition Scene => BoardScene.Create(null, new SceneObject("Session", new Canvas { SortingOrder = 10 }, new LevelAfterLevel()));

    public int MissionId { get; private set; }
    public string Match3Prefab { get; private set; } = "";
    public bool UseMatch3DebugLevels => false;
    public string M3SoundPresetName => "";

    public void Install(Container container)
    {
        container.Bind<ILevelSession>(this);
        container.Bind<IMatch3Preferences>(this);
        MissionId = container.Get<IMission>().MissionId;
        Match3Prefab = container.Get<LibMissions>()[MissionId]?.Asset ?? "";
    }

    protected override void Created()
    {
        board.LifeTime.OnMainLoopStart += board.Camera.ShowFields;
        board.Camera.OnFirstShowFinished += Play;
        mission.OnMissionComplete += (isVictory, _) => End(isVictory);
        resources.LoadMusicAsset($"level_{1 + MissionId % 2}", clip => music.SetNewDefault(clip, 0.35f));
        Object.Add(curtain);
    }

    void Play()
    {
        var touch = board.World.System<TouchControlSystem>();
        (touch.InputEnabled, touch.FirstIdle) = (true, false);
        board.LifeTime.Play();
        transactions.StartTransaction(M3StartMissionTransaction.Create(MissionId, Reward.CreateEmpty(), []));
        MoveCurtain(0);
    }

    void End(bool isVictory)
    {
        board.LifeTime.Pause();
        var reason = isVictory ? "win" : mission.MovesCount > 0 ? "reshuffle" : "fail";
        transactions.StartTransaction(M3FinishMissionTransaction.Create(MissionId, Math.Max(mission.RemainMovesCount, 0), isVictory, [], reason, []));
        if (isVictory)
        {
            board.Views.Sounds.Invoke(M3SoundEvent.Victory);
            Show("You did it!", "trophy", "Next level", Style.Good, Paid());
            Object.Add(new SceneObject("Joy", Area.Fill(), new Confetti()));
        }
        else
        {
            sounds.FireEvent(GuiSoundEvents.WindowOpen);
            var missing = Missing(out var isClose);
            Show(mission.MovesCount > 0 ? "No way to move" : isClose ? "So close!" : "Out of moves", "items/heart_broken", "Try again", Style.Main, missing);
        }
    }

    /// What was still to be collected, and whether that is a quarter of each goal at most.
    SceneObject Missing(out bool isClose)
    {
        var row = Row(Text("Still missing:", Style.Normal));
        isClose = true;
        foreach (var goal in board.World.Query(Goals.Open))
        {
            var left = board.World.Get<GoalAmountComponent>(goal).Value;
            isClose &= left * 4 <= board.World.Get<GoalInitialAmountComponent>(goal).Value;
            row.With(Amount($"board/{ItemKinds.Of(board.World.Get<TagDataComponent>(goal).VisualTag).Icon}", left));
        }
        return row;
    }

    static SceneObject Amount(string icon, int number) =>
        new SceneObject("Amount", new Area { Fit = Fit.Both }, new Row { Spacing = 10 }).With(Icon(icon, 84), Value($"{number}", Style.Large));

    SceneObject Paid()
    {
        var row = Row();
        foreach (var (item, amount) in missions[MissionId]?.TotalReward.Each ?? [])
            row.With(Amount($"items/{items[item].AssetName}", amount));
        return row;
    }

    void Show(string title, string icon, string button, ButtonStyle style, SceneObject? more = null)
    {
        var window = Window("LevelEnd", 820, more is null ? 640 : 740,
            [Title(title), Space(20), Icon(icon, 260), .. more is null ? [] : new[] { more }, Button(button, Leave, style)]);
        // A high, narrow window has room for a larger panel.
        var room = Area.Of(Object).Size;
        window.Scale = new(Math.Clamp(1.25f * room.Y / room.X, 1, 1.8f));
        var shade = new SceneObject("Shade", Area.Fill(), new Patch { Color = Style.Shadow });
        shade.Add(FadeIn(shade.Need<Patch>()));
        Object.Add(shade);
        Object.Add(window);
        window.Need<Animator>().SetFlag("IsVisible", true);
    }

    static Animator FadeIn(Patch patch)
    {
        var (colour, motion) = (patch.Color, new Animator { Unscaled = true });
        motion.Layer().State("In", new Clip("In").Value(a => patch.Color = colour.WithAlpha(colour.A * a), (0, 0), (0.3f, 1)));
        return motion;
    }

    void Leave()
    {
        curtain.MoveToLast();
        MoveCurtain(1, () => Stage.Load(Scene));
    }

    void MoveCurtain(float opacity, Action? then = null)
    {
        var group = curtain.Need<Group>();
        var motion = curtain.Get<Animator>() ?? curtain.Add(new Animator { Unscaled = true });
        var name = opacity > 0 ? "Close" : "Open";
        motion.Layer().State(name, new Clip(name).Value(o => group.Opacity = o, (0, 1 - opacity), (0.35f, opacity)).AtEnd(() => then?.Invoke()));
        motion.Play(name);
    }

    public void LevelBuilt(LevelXml level) { }
    public void LevelFailed() => Show("This level is broken", "items/heart_broken", "Try again", Style.Main);
}
