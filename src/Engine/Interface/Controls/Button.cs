namespace Cloudlift.Engine.Interface;

public sealed class Button : Control, IClickTarget
{
    public Button() { }
    public Button(Action? clicked) => Clicked = clicked;

    /// Called with each click. May be replaced by one that does something more and then calls the old one.
    public Action? Clicked { get; set; }

    /// As if the player had clicked; nothing happens while it is disabled.
    public void Click()
    {
        if (Interactable)
            Clicked?.Invoke();
    }

    void IClickTarget.Clicked(Pointer pointer) => Click();
}
