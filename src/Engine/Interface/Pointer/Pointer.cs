using System.Numerics;

namespace Cloudlift.Engine.Interface;

/// Where the mouse or the first finger is, for those who get its events. Pixels of the window, y up.
public sealed class Pointer
{
    public Vector2 Position { get; internal set; }

    /// Since the last frame.
    public Vector2 Delta { get; internal set; }

    public Vector2 PressedAt { get; internal set; }

    /// The topmost thing under it that takes the pointer; none over the open world.
    public Visual? Over { get; internal set; }

    /// What was under it when it was pressed.
    public Visual? PressedOn { get; internal set; }
}
