using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Model;
using Cloudlift.Game.Session;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Hud;

/// Leads to the level that comes next, and shows its number.
public sealed class PlayButton : Component
{
    [Inject] readonly IMission mission = null!;
    [Inject(Optional = true)] readonly ITechAnalyticsController? analytics = null;

    Label number = null!;

    public static SceneObject Build()
    {
        var view = new PlayButton();
        return new SceneObject("PlayButton", new Area(270, 282), new Picture("interface/round_orange"), new Button(view.Play), new GuiButtonClickSound(), view,
            Text("LEVEL", Style.Heavy, Style.Light, Style.Main.Outline).At(Anchors.Center, 0, 62),
            Value("", 122, Style.Light, Style.Main.Outline).As(out view.number).At(Anchors.Center, 0, -14)).Corner(Anchors.BottomRight, 40);
    }

    protected override void Created() => number.Text = $"{mission.MissionId}";

    void Play()
    {
        GameSession.CreateStartSession(Stage, mission.MissionId);
        analytics?.TechEvent(new AnalyticsButtonClick("GUI", "StartMission"));
    }
}
