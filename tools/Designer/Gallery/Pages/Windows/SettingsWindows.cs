using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Windows;

namespace Cloudlift.Gallery.Pages;

sealed class Settings(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly Preferences preferences = null!;

    protected override Dialog Dialog()
    {
        preferences.Set("PlayerId", 40817226);
        return new SettingsWindow();
    }
}

sealed class SettingsUsed(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new SettingsWindow();

    protected override void Play(Dialog dialog)
    {
        dialog.Object.CollectBelow<Switch>()[1].Value = false;
        dialog.Object.GetBelow<DropDown>()!.Open();
    }
}

sealed class LegalInfo(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new LegalInfoWindow();
}

sealed class PrivacyPolicy(bool isRussian) : DialogPage(isRussian)
{
    protected override Dialog Dialog() => new PrivacyPolicyWindow();
}

/// Beside the board, and folded out.
sealed class BoardSettings : IGalleryPage
{
    public float SecondsToPicture => 1;

    public IEnumerable<SceneObject> Build() =>
    [
        new SceneObject("Camera", new Engine.Drawing.Camera { Background = Engine.Drawing.Color.Parse("#8fd3f4") }),
        new SceneObject("Hud", new Canvas(), SettingsPanel.Build().Corner(Anchors.TopRight, 36), new Opener()),
    ];

    sealed class Opener : Component
    {
        protected override void Started() => After(0.2f, Object.GetBelow<Button>()!.Click);
    }
}
