using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Writes a number on the label beside it as the player's language does, also after another one was chosen.
sealed class AmountLabel(int amount) : Component
{
    [Inject(Optional = true)] readonly ILocalization? localization = null;

    /// Before anybody measures it.
    protected override void Created()
    {
        if (localization is null)
            return;
        localization.OnUpdated += Show;
        WhenGone(() => localization.OnUpdated -= Show);
        Show();
    }

    void Show() => Object.Need<Label>().Text = localization!.Number(amount);
}
