using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Gui;

/// Shows a translated text on the label beside it, with at most one parameter.
public sealed class LocalizationLabel(string ident = "") : Component
{
    [Inject(Optional = true)] readonly ILocalization? localization = null;

    string? singleParameter;

    /// The text's key. A new one shows with the next update.
    public string Ident { get; set; } = ident;

    public void SetTextIdent(string key) => Ident = key;

    /// At once.
    public void Show(string? key)
    {
        Ident = key ?? "";
        UpdateText();
    }

    public void SetParameter(string parameter)
    {
        singleParameter = parameter;
        UpdateText();
    }

    public void UpdateText()
    {
        Object.Need<Label>().Text = localization is null ? Ident
            : string.IsNullOrEmpty(singleParameter) ? localization.Translate(Ident) : localization.TranslateFormat(Ident, singleParameter);
    }

    /// Before anybody measures it.
    protected override void Created()
    {
        if (localization is not null)
            localization.OnUpdated += UpdateText;
        UpdateText();
    }

    /// Its maker may have chosen another text meanwhile.
    protected override void Started() => UpdateText();

    protected override void Destroyed()
    {
        if (localization is not null)
            localization.OnUpdated -= UpdateText;
    }
}
