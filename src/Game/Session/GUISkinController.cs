using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// Turns day into night on the board: the sun, or the moon, until the goals are reached.
public sealed class GUISkinController : Component
{
    const float Size = 84;

    [Inject] readonly ILevelSession gameSession = null!;
    [Inject] readonly IMissionEvents missionEvents = null!;
    [Inject(Optional = true)] readonly ITechAnalyticsController? analyticsController = null;

    public static SceneObject Build()
    {
        var controller = new GUISkinController();
        return RoundButton("interface/sun", controller.OnClick, size: Size).With(controller);
    }

    protected override void Created()
    {
        missionEvents.OnMissionGoalsDone += () => Object.Active = false;
        UpdateSkinTone();
    }

    void OnClick()
    {
        gameSession.ChangeSkinTone();
        UpdateSkinTone();
        analyticsController?.TechEvent(new AnalyticsButtonClick("M3GUI", "SkinToggle"));
    }

    void UpdateSkinTone() => Object.Child("Icon")!.Need<Picture>().Name = gameSession.SkinTone == SkinTone.Light ? "interface/sun" : "interface/moon";
}
