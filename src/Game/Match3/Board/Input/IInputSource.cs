namespace Cloudlift.Game.Match3;

/// The player's pointer over the board: Board.Pointer. The scene puts a mouse or finger there;
/// tests and tutorials put whatever they like.
public interface IInputSource
{
    /// In this frame.
    bool WasPressed { get; }
    /// In this frame.
    bool WasReleased { get; }
    bool IsHeld { get; }

    /// The cell under the pointer, also one that the level does not have; none outside the window.
    Cell? Cell { get; }
}

/// Nobody touches the board.
sealed class NoInput : IInputSource
{
    public bool WasPressed => false;
    public bool WasReleased => false;
    public bool IsHeld => false;
    public Cell? Cell => null;
}
