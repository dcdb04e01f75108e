using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;
using Cloudlift.Game.Gui;

namespace Cloudlift.Gallery.Pages;

/// A window of the game, opened as the game opens it.
abstract class DialogPage(bool isRussian) : WindowPage(isRussian)
{
    [Inject] readonly ILocalizationController localization = null!;

    protected abstract Dialog Dialog();

    /// What the player does once it is there.
    protected virtual void Play(Dialog dialog) { }

    public override IEnumerable<SceneObject> Build()
    {
        localization.SelectLanguage(IsRussian ? "ru" : "en");
        return [.. Scene(), DialogsController.Build(), new SceneObject("Opener", new Opener(this))];
    }

    sealed class Opener(DialogPage page) : Component
    {
        [Inject] readonly IDialogsController dialogs = null!;

        protected override void Started() => After(0.8f, () =>
        {
            var dialog = dialogs.ShowDialogAsync(page.Dialog());
            After(0.6f, () => page.Play(dialog));
        });
    }
}
