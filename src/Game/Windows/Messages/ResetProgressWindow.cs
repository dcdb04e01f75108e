using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// The server's state of the game has taken the place of the one here. The game begins anew with it once this is read.
public sealed class ResetProgressWindow : Dialog
{
    protected internal override DialogType DialogType => DialogType.ResetProgress;

    protected internal override SceneObject Build() => Window(nameof(ResetProgressWindow), Style.Narrow, 0, this,
        Guest("portraits/NPC_mara_thinking"), Title("RESET_PROGRESS_TITLE"), Text("RESET_PROGRESS_TEXT"), Foot(BigButton("RESET_PROGRESS_BUTTON", Close)));
}
