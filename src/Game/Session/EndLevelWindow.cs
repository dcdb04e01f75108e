using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Session;

public sealed class EndLevelWindow(bool isVictory) : Dialog
{
    protected internal override SceneObject Build() => Window("EndLevelWindow", Style.Narrow, 0, this,
        Title(isVictory ? "You did it!" : "Out of moves"),
        Treat(isVictory ? "trophy" : "items/heart_broken", 260),
        Foot(BigButton("Back to the map", Close)));
}
