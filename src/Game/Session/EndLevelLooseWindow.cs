using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Windows;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// The level is lost: once more, with something to help?
public sealed class EndLevelLooseWindow(int missionId, IReadOnlyList<LevelGoal> goals, IReadOnlyList<LibEventInstance> events) : Dialog
{
    [Inject] readonly LibMissions libMission = null!;
    [Inject] readonly IDialogsController dialogsController = null!;

    BoosterChoice boosters = null!;

    /// The answer.
    public bool Restart { get; private set; }
    public IReadOnlyList<BoosterType> Boosters { get; private set; } = [];

    protected internal override SceneObject Build() => Window(nameof(EndLevelLooseWindow), Style.Narrow, 0, [this,
        Guest("portraits/NPC_mara_sad"), .. EnterLevelWindow.LevelTitle(missionId, libMission[missionId]?.Difficulty ?? 0), CloseButton(Leave),
        goals.All(goal => goal.IsClose) ? Text("LOST_CLOSE", Style.Heavy) : Advice is { } advice ? Words(advice, 560) : Text("LOST_TEXT", Style.Heavy),
        Tray([.. goals.Select(goal => Goal(goal.Picture, goal.InitialAmount))]),
        BoosterChoice.Build(out boosters),
        Foot(BigButton("LOST_RETRY", Retry)), EventBadges.After(BadgePlace.RetryWindow, events).At(Anchors.TopLeft, 20, -10)])
        // One of them has just gone.
        .With(Hearts().Corner(Anchors.TopLeft, 44));

    /// What is new in this level was on the curtain, and may not have been read.
    string? Advice => libMission[missionId]?.HintName is { Length: > 0 } hint ? $"LOADING_{hint.ToUpperInvariant()}" : null;

    void Retry()
    {
        Restart = true;
        Boosters = boosters.Chosen;
        Leave();
    }

    /// Another scene follows either way.
    void Leave()
    {
        dialogsController.DontHideDefaultBackground();
        Close();
    }
}
