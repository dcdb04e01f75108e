namespace Cloudlift.Game.Match3;

/// Tells whoever watches the player what was done: Board.PlayerInput.
public sealed class InputEventBridge
{
    /// The start cell and the direction.
    public event Action<Cell, Cell>? OnSwipeAction;
    public event Action<Cell>? OnDoubleClickAction;

    public void OnSwipe(Cell start, Cell direction) => OnSwipeAction?.Invoke(start, direction);
    public void OnDoubleClick(Cell cell) => OnDoubleClickAction?.Invoke(cell);
}
