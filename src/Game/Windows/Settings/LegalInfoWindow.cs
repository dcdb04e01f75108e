using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Where the small print is. Each language may have pages of its own.
public sealed class LegalInfoWindow : Dialog
{
    [Inject] readonly ILocalization localization = null!;
    [Inject(Optional = true)] readonly IComputer? computer = null;

    Note note = null!;

    protected internal override SceneObject Build() => Window(nameof(LegalInfoWindow), Style.Narrow, 0, this,
        Title("WINDOW_LEGALINFO_TITLE"), CloseButton(Close), Text("WINDOW_LEGALINFO_TEXT"),
        Column(Button("WINDOW_LEGALINFO_USAGE", () => note.OpenPage(computer, localization["WINDOW_LEGALINFO_USAGE_URL"])),
            Button("WINDOW_LEGALINFO_PRIVACY", () => note.OpenPage(computer, localization["WINDOW_LEGALINFO_PRIVACY_URL"]))), Note(out note, seconds: 5));
}
