using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// A line that the player writes. Letters are added and taken at its end.
public sealed class TextField : Control, IClickTarget, ITypeTarget, IAnimated
{
    const float BlinkSeconds = 0.5f;

    float blink;
    bool isWritten;

    /// After every letter, and every change by code.
    public event Action<string>? Changed;

    /// The entry was ended with the enter key.
    public event Action<string>? Submitted;

    /// Shows the text, in one line and without marks.
    public required Label Label { get; init; }

    /// Seen while there is no text.
    public Label? Hint { get; init; }

    /// Stands after the last letter and blinks.
    public Visual? Mark { get; init; }

    public int MaxLength { get; set; } = 40;

    public string Text
    {
        get;
        set
        {
            if (value.Length > MaxLength)
                value = value[..MaxLength];
            if (field == value)
                return;
            field = value;
            Show();
            Changed?.Invoke(value);
        }
    } = "";

    public bool IsWritten => isWritten;

    void IClickTarget.Clicked(Pointer pointer)
    {
        if (Interactable)
            UserInterface.Of(Stage).SetFocus(this);
    }

    void ITypeTarget.Focused()
    {
        (isWritten, blink) = (true, 0);
        Show();
    }

    void ITypeTarget.Unfocused()
    {
        isWritten = false;
        Show();
    }

    void ITypeTarget.Typed(char letter)
    {
        blink = 0;
        if (letter == '\b')
            Text = Text.Length == 0 ? "" : Text[..^(Text.Length > 1 && char.IsLowSurrogate(Text[^1]) ? 2 : 1)];
        else if (letter is '\n' or '\u001b')
        {
            UserInterface.Of(Stage).SetFocus(null);
            if (letter == '\n')
                Submitted?.Invoke(Text);
        }
        else if (!char.IsControl(letter))
            Text += letter;
    }

    void IAnimated.Animate()
    {
        if (!isWritten || Mark is null)
            return;
        blink = (blink + Time.UnscaledDelta) % (2 * BlinkSeconds);
        Mark.Color = Mark.Color.WithAlpha(blink < BlinkSeconds ? 1 : 0);
        PlaceMark();
    }

    protected override void Created()
    {
        (Label.Wraps, Label.HasMarks) = (false, false);
        Show();
    }

    protected override void TurnedOff()
    {
        base.TurnedOff();
        if (isWritten)
            UserInterface.Of(Stage).SetFocus(null);
    }

    void Show()
    {
        if (Object is null)
            return;
        Label.Text = Text;
        if (Hint is not null)
            Hint.Enabled = Text.Length == 0 && !isWritten;
        if (Mark is not null)
            Mark.Enabled = isWritten;
    }

    /// A text longer than the line shows its end.
    void PlaceMark()
    {
        var (room, length) = (Label.Area.Width, Label.PenBefore(Text.Length));
        Label.Align = new(length > room ? 1 : 0, 0.5f);
        Mark!.Area.Offset = new(Math.Min(length, room), 0);
    }
}
