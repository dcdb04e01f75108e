using System.Numerics;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Map.Screen;

/// Offers each touch on the map to one handler after the other until somebody takes it.
/// All who were asked, the taker too, hear how it goes on.
public sealed class MasterTouchController : Component, IUpdated
{
    readonly record struct Handler(ITouchHandler Target, int Priority);

    readonly List<Handler> touchHandlers = [];
    readonly List<ITouchHandler> activeHandlers = [];
    readonly List<TouchData> touches = [];
    Vector2 last;
    bool isOver; // a press and its release came in one frame

    public bool IsHandlingTouches { get; private set; } = true;

    /// Equal ones are asked in the order in which they came. See TouchHandler.
    public void AddHandler(ITouchHandler handler, int priority)
    {
        var at = touchHandlers.FindIndex(other => other.Priority > priority);
        touchHandlers.Insert(at < 0 ? touchHandlers.Count : at, new(handler, priority));
    }

    public void RemoveAllHandlers(ITouchHandler handler) => touchHandlers.RemoveAll(other => ReferenceEquals(other.Target, handler));

    /// Whoever holds something for as long as a touch lasts has to let go.
    public event Action? OnStopped;

    /// A touch that lasts hears nothing more, not even its end.
    public void StopTouchHandling()
    {
        IsHandlingTouches = isOver = false;
        activeHandlers.Clear();
        OnStopped?.Invoke();
    }

    public void StartTouchHandling() => IsHandlingTouches = true;

    void IUpdated.Update()
    {
        var input = Stage.Input;
        if (!IsHandlingTouches)
            return;
        if (input.WasPressed)
        {
            // In slow frames the next touch begins before anybody has heard of the last one's end: it ends where it was.
            TellEnd();
            Begin();
            isOver = !input.IsHeld;
        }
        else if (input.WasReleased || isOver)
        {
            isOver = false;
            Read();
            TellEnd();
        }
        else if (input.IsHeld)
        {
            Read();
            for (var i = 0; i < activeHandlers.Count; i++) // one of them may stop it all
                Tell(activeHandlers[i], activeHandlers[i].TouchMove);
        }
    }

    void Begin()
    {
        activeHandlers.Clear();
        last = Stage.Input.Pointer;
        Read();
        foreach (var (target, _) in touchHandlers.ToArray()) // whoever is asked may come or go
        {
            activeHandlers.Add(target);
            var isTaken = false;
            Tell(target, now => isTaken = target.TouchBegin(now));
            if (isTaken)
                return;
        }
    }

    void TellEnd()
    {
        ITouchHandler[] ending = [.. activeHandlers];
        activeHandlers.Clear();
        foreach (var handler in ending)
            Tell(handler, handler.TouchEnd);
    }

    /// What one of them does wrong keeps the others from nothing.
    void Tell(ITouchHandler handler, Action<IReadOnlyList<TouchData>> what)
    {
        try { what(touches); }
        catch (Exception failure) { Log.Exception($"{handler.GetType().Name}.{what.Method.Name}", failure); }
    }

    /// The finger that was lifted is still told of: the end has a place too.
    void Read()
    {
        touches.Clear();
        foreach (var touch in Stage.Input.Touches)
            touches.Add(new(touch.Id, touch.Position, touch.Delta));
        if (touches.Count == 0)
            touches.Add(new(0, Stage.Input.Pointer, Stage.Input.Pointer - last));
        last = Stage.Input.Pointer;
    }
}
