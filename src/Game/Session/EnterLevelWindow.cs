using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Match3;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// Before a level: what it asks for, and what to take along.
/// <param name="level">none when its file can't be read: then there is nothing to play</param>
/// <param name="isNoEnergy">the player wanted to use something on the map, and a level is how to pay for it</param>
public sealed class EnterLevelWindow(int missionId, LevelXml? level, bool isNoEnergy = false) : Dialog
{
    [Inject] readonly LibMissions libMission = null!;
    [Inject] readonly IDialogsController dialogsController = null!;

    BoosterChoice boosters = null!;

    /// The answer. Boosters are those to take along, in the order of their table.
    public bool IsMissionStarted { get; private set; }
    public IReadOnlyList<BoosterType> Boosters { get; private set; } = [];

    protected internal override SceneObject Build()
    {
        var difficulty = libMission[missionId]?.Difficulty ?? 0;
        var title = LevelTitle(missionId, difficulty);
        if (level is null)
            return Window(nameof(EnterLevelWindow), Style.Narrow, 0,
                [this, .. title, CloseButton(Close), Treat("items/heart_broken", 200), Text("LEVEL_BROKEN"),
                Foot(BigButton("LEVEL_BACK", Close))]);
        // There is room for one line only; the ribbon's colour still tells of a hard level.
        if (isNoEnergy)
            title = [title[0], About("items/energy", "ENTER_NO_ENERGY")];
        return Window(nameof(EnterLevelWindow), Style.Narrow, 0, [this, .. title, CloseButton(Close),
            Tray([.. LevelGoal.Of(level).Select(goal => Goal(goal.Picture, goal.Amount))]),
            BoosterChoice.Build(out boosters), Foot(BigButton("PLAY", StartMission))]);
    }

    /// The ribbon with the level's number; hard levels have a colour of their own, and say so.
    internal static object[] LevelTitle(int missionId, int difficulty)
    {
        var title = Title("LEVEL_NUMBER", difficulty > 0 ? Style.Hard : null).As<LocalizationLabel>(out var text);
        text.SetParameter($"{missionId}");
        return difficulty > 0 ? [title, Text(NameOf(difficulty), Style.Heavy, Style.Hard.Outline)] : [title];
    }

    internal static string NameOf(int difficulty) => difficulty > 1 ? "LEVEL_VERY_HARD" : "LEVEL_HARD";

    void StartMission()
    {
        Boosters = boosters.Chosen;
        IsMissionStarted = true;
        dialogsController.DontHideDefaultBackground();
        Close();
    }
}
