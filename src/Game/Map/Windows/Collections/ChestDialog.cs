using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Map.Windows.Collections;

/// How many of the island's chests are open.
public sealed class ChestDialog(int have, int count) : Dialog
{
    protected internal override SceneObject Build() => Window(nameof(ChestDialog), Style.Narrow, 0, this, Title("CHESTS_TITLE"), CloseButton(Close),
        Row([.. Enumerable.Range(0, count).Select(number => Chest(number < have))]),
        Value($"{have} / {count}", Style.Huge), Text(have < count ? "CHEST_HINT" : "COLLECTIONS_PAID"));

    static SceneObject Chest(bool isOpen) => isOpen ? Treat("interface/chest_open", 200) : Icon("interface/chest", 200);
}
