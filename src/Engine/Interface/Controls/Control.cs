using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

public enum ControlState { Normal, Hovered, Pressed, Disabled }

/// Something that is used with the pointer. How each state looks is up to a <see cref="ControlLook"/>.
public abstract class Control : Component, IPressTarget, IHoverTarget
{
    bool isHovered, isPressed;

    /// A disabled control looks so, and does nothing.
    public bool Interactable
    {
        get;
        set
        {
            field = value;
            ShowState();
        }
    } = true;

    public ControlState State { get; private set; }

    public event Action<ControlState>? StateChanged;

    public virtual void Pressed(Pointer pointer)
    {
        isPressed = true;
        ShowState();
    }

    public virtual void Released(Pointer pointer)
    {
        isPressed = false;
        ShowState();
    }

    void IHoverTarget.Entered(Pointer pointer)
    {
        isHovered = true;
        ShowState();
    }

    void IHoverTarget.Left(Pointer pointer)
    {
        isHovered = false;
        ShowState();
    }

    protected override void TurnedOff()
    {
        isHovered = isPressed = false;
        ShowState();
    }

    void ShowState()
    {
        var now = !Interactable ? ControlState.Disabled
            : isPressed ? ControlState.Pressed
            : isHovered ? ControlState.Hovered
            : ControlState.Normal;
        if (now == State)
            return;
        State = now;
        StateChanged?.Invoke(now);
    }
}
