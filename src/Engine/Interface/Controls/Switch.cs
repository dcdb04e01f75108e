namespace Cloudlift.Engine.Interface;

/// On or off. Reports every change, also one made by code.
public sealed class Switch : Control, IClickTarget
{
    public Switch() { }
    public Switch(bool value) => Value = value;

    public event Action<bool>? Changed;

    public bool Value
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Changed?.Invoke(value);
        }
    }

    void IClickTarget.Clicked(Pointer pointer)
    {
        if (Interactable)
            Value = !Value;
    }
}
