using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Asked once, before the game begins for the first time. There is no way past it.
public sealed class PrivacyPolicyWindow : Dialog, ILateUpdated
{
    const string PrivacyPolicyKey = "privacyPolicy";

    [Inject] readonly Preferences preferences = null!;
    [Inject] readonly ILocalization localization = null!;
    [Inject(Optional = true)] readonly IComputer? computer = null;

    Note note = null!;

    public static bool IsAccepted(Preferences preferences) => preferences.GetInt(PrivacyPolicyKey) > 0;

    protected internal override DialogType DialogType => DialogType.LegalInfoWindow;
    protected internal override bool UseDefaultBackground => false;

    protected internal override SceneObject Build() => Window(nameof(PrivacyPolicyWindow), Style.Narrow, 0, this, Title("PRIVACY_TITLE"), Text("PRIVACY_TEXT"),
        SmallButton("WINDOW_LEGALINFO_PRIVACY", () => note.OpenPage(computer, localization["WINDOW_LEGALINFO_PRIVACY_URL"])),
        Foot(BigButton("PRIVACY_ACCEPT", Accept)), Note(out note, seconds: 5).At(Anchors.Bottom, 0, -125));

    /// Beside the people of the first picture, or above them.
    void ILateUpdated.LateUpdate()
    {
        const float Margin = 60;
        var room = Area.Of(Object).Size;
        Area.Of(Object.Child("Room")!).Nudge = IsOnHighScreen ? new(0, room.Y * 0.19f) : new(Math.Clamp(room.X / 2 - Style.Narrow / 2 - Margin, 0, 400), 0);
    }

    void Accept()
    {
        preferences.Set(PrivacyPolicyKey, 1);
        preferences.Save();
        Close();
    }
}
