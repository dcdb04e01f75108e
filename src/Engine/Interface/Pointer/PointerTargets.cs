namespace Cloudlift.Engine.Interface;

/// What a component listens to. The topmost thing under the pointer is asked first, then what lies above it
/// in the tree; the first that listens gets the event.
public interface IPressTarget
{
    void Pressed(Pointer pointer);

    /// Always follows a press, wherever the pointer has gone.
    void Released(Pointer pointer);
}

/// Pressed and released on the same thing, without dragging in between.
public interface IClickTarget { void Clicked(Pointer pointer); }

/// Called from the first frame in which the held pointer has clearly moved. Ends the chance of a click.
public interface IDragTarget
{
    /// False leaves the drag to the next one above: a list that goes up and down lets pages go sideways.
    bool BeginsDrag(Pointer pointer) => true;
    void Dragged(Pointer pointer);
    void DragEnded(Pointer pointer);
}

public interface IHoverTarget
{
    void Entered(Pointer pointer);
    void Left(Pointer pointer);
}

/// Takes the wheel (a pinch, on a touch screen) from what lies behind.
public interface IWheelTarget { void Turned(float steps); }

/// Gets the typed letters from a click on it until a press elsewhere.
public interface ITypeTarget
{
    void Focused();
    void Typed(char letter);
    void Unfocused();
}
