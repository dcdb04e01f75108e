using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Interface;

/// All canvases of a running game, and the pointer that moves over them. Updated before everything else in a frame,
/// so that the world knows whether the pointer is busy here. The first canvas brings it into being.
public sealed class UserInterface : Component, IUpdated
{
    /// A press that moves further than this, in units of the canvas reference, is a drag.
    const float DragDistance = 12;

    /// A tap may be less steady where it can't miss: on what fills the window.
    const float ShakyTap = 40;

    /// So soon after each other and so near, in the same units, presses are one double press, or a longer row of them.
    /// What is new counts as there after so many seconds, however long the row.
    const float NextPress = 0.5f, PressNearby = 40, New = 1;

    readonly List<Canvas> canvases = [];
    readonly Pointer pointer = new();
    Component? pressed, dragged, hovered, focused;
    bool isDown, mayClick;
    double firstPress, lastPress = double.NegativeInfinity;

    protected internal override int Order => int.MinValue;

    public static UserInterface Of(Stage stage)
    {
        if (stage.Container.Find<UserInterface>() is { IsAlive: true } known)
            return known;
        var made = new UserInterface();
        stage.Container.Bind(made);
        stage.Keep(stage.Place(new SceneObject("Interface", made)));
        return made;
    }

    /// Whether the world should leave the pointer alone: it is over a part of the interface, or was pressed there.
    public bool IsPointerOver => isDown ? pointer.PressedOn is not null : pointer.Over is not null;

    /// The topmost thing at this pixel that takes the pointer.
    public Visual? Hit(Vector2 pixel)
    {
        Sort();
        for (var i = canvases.Count - 1; i >= 0; i--)
            if (canvases[i].Hit(pixel) is { } found)
                return found;
        return null;
    }

    /// The component that gets the typed letters.
    public ITypeTarget? Focus => focused is { IsOn: true } ? focused as ITypeTarget : null;

    public void SetFocus(Component? target)
    {
        if (focused == target)
            return;
        var before = focused;
        focused = target;
        if (before is { IsAlive: true })
            Tell<ITypeTarget>(before, static (t, _) => t.Unfocused());
        if (target is not null)
            Tell<ITypeTarget>(target, static (t, _) => t.Focused());
    }

    // ---- A frame

    void IUpdated.Update()
    {
        var input = Stage.Input;
        // Pressed again in the same frame: the pointer is at the next place already, and what was held is let go where it was.
        if (isDown && input.WasReleased && input.IsHeld)
            Release();
        pointer.Delta = input.Pointer - pointer.Position;
        pointer.Position = input.Pointer;
        pointer.Over = Hit(input.Pointer);

        Hover();
        // Both can happen within one frame, in either order: what was held is let go first.
        if (isDown && input.WasReleased)
            Release();
        if (input.WasPressed)
            Press();
        if (isDown && !input.IsHeld)
            Release();
        else if (isDown)
            Drag();

        if (input.Wheel != 0 && Listener<IWheelTarget>(pointer.Over) is { } turned)
        {
            try { ((IWheelTarget)turned).Turned(input.Wheel); }
            catch (Exception failure) { Log.Exception($"{turned}.{nameof(IWheelTarget.Turned)}", failure); }
            input.Wheel = 0;
        }
        for (var i = 0; i < input.Typed.Count && Focus is { } writer; i++)
            try { writer.Typed(input.Typed[i]); }
            catch (Exception failure) { Log.Exception($"{writer}.{nameof(ITypeTarget.Typed)}", failure); }
    }

    void Hover()
    {
        var now = Listener<IHoverTarget>(pointer.Over);
        if (now == hovered)
            return;
        var before = hovered;
        hovered = now;
        Tell<IHoverTarget>(before, static (t, p) => t.Left(p));
        Tell<IHoverTarget>(now, static (t, p) => t.Entered(p));
    }

    void Press()
    {
        var now = Time.UnscaledNow;
        if (now - lastPress > NextPress || Vector2.Distance(pointer.Position, pointer.PressedAt) > PressNearby * Canvas.ScaleFor(Stage.Input.ScreenSize))
            firstPress = now;
        lastPress = now;
        isDown = true;
        pointer.PressedAt = pointer.Position;
        pointer.PressedOn = pointer.Over;
        mayClick = !HasJustCome(pointer.Over, now);
        if (!mayClick)
            return;
        if (focused is not null && Listener<ITypeTarget>(pointer.Over) != focused)
            SetFocus(null);
        pressed = Listener<IPressTarget>(pointer.Over);
        Tell<IPressTarget>(pressed, static (t, p) => t.Pressed(p));
    }

    /// Between the first press of this row and this one.
    bool HasJustCome(Visual? over, double now)
    {
        for (var o = over?.Object; o is not null; o = o.Parent)
            if (o.Get<Group>() is { Since: var since } && since > firstPress && now - since < New)
                return true;
        return false;
    }

    void Drag()
    {
        if (dragged is null && mayClick)
        {
            if (IsNearPress)
                return;
            for (var o = pointer.PressedOn?.Object; o is not null && dragged is null; o = o.Parent)
                foreach (var component in o.Components)
                    if (component is IDragTarget { } target && component.IsOn && target.BeginsDrag(pointer))
                    {
                        (dragged, mayClick) = (component, false);
                        break;
                    }
            if (dragged is null)
                return;
        }
        if (pointer.Delta != Vector2.Zero)
            Tell<IDragTarget>(dragged, static (t, p) => t.Dragged(p));
    }

    void Release()
    {
        isDown = false;
        var (wasPressed, wasDragged) = (pressed, dragged);
        pressed = dragged = null;
        Tell<IPressTarget>(wasPressed, static (t, p) => t.Released(p));
        Tell<IDragTarget>(wasDragged, static (t, p) => t.DragEnded(p));
        // A button that gives way when pressed at its very edge is clicked all the same.
        if (mayClick && Listener<IClickTarget>(pointer.PressedOn) is { } clicked && (IsNearPress || clicked == Listener<IClickTarget>(pointer.Over) && !(IsAnywhere(clicked) && HasMovedFar)))
            Tell<IClickTarget>(clicked, static (t, p) => t.Clicked(p));
        pointer.PressedOn = null;
    }

    bool IsNearPress => !HasMoved(DragDistance);

    /// Where a tap anywhere will do, whoever pushes what lies below means something else.
    bool HasMovedFar => HasMoved(ShakyTap);

    bool IsAnywhere(Component clicked) => clicked.Object.Get<Area>()?.ScreenBounds is { } bounds && bounds.Size.X >= Stage.Input.ScreenSize.X && bounds.Size.Y >= Stage.Input.ScreenSize.Y;

    bool HasMoved(float distance) => Vector2.Distance(pointer.Position, pointer.PressedAt) >= distance * Canvas.ScaleFor(Stage.Input.ScreenSize);

    /// The first one that listens, from the visual upwards; none when a group above switches it off.
    static Component? Listener<T>(Visual? from) where T : class
    {
        if (from is not { IsOn: true })
            return null;
        for (var o = from.Object; o is not null; o = o.Parent)
            for (var i = 0; i < o.Components.Count; i++)
                if (o.Components[i] is T && o.Components[i].IsOn)
                    return from.Area.IsInteractable ? o.Components[i] : null;
        return null;
    }

    void Tell<T>(Component? to, Action<T, Pointer> message) where T : class
    {
        if (to is not { IsAlive: true } || to is not T target)
            return;
        try { message(target, pointer); }
        catch (Exception failure) { Log.Exception($"{to}, message {typeof(T).Name}", failure); }
    }

    // ---- Canvases

    internal void Join(Canvas canvas) => canvases.Add(canvas);

    internal void Leave(Canvas canvas) => canvases.Remove(canvas);

    /// Few and nearly in order: an insertion sort keeps equal ones as they came.
    void Sort()
    {
        for (var i = 1; i < canvases.Count; i++)
            for (var at = i; at > 0 && canvases[at - 1].IsAbove(canvases[at]); at--)
                (canvases[at - 1], canvases[at]) = (canvases[at], canvases[at - 1]);
    }
}
