using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

/// Before a level: what it asks for.
public sealed class EnterLevelWindow(int missionId) : Dialog
{
    public bool IsMissionStarted { get; private set; }

    protected internal override SceneObject Build() => Window("EnterLevelWindow", Style.Narrow, 0, this,
        Title($"Level {missionId}"), CloseButton(Close),
        Treat("trophy", 260),
        Foot(BigButton("PLAY", StartMission)));

    void StartMission()
    {
        IsMissionStarted = true;
        Close();
    }
}
