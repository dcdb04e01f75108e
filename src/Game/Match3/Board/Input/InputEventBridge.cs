namespace Cloudlift.Game.Match3;

/// Tells whoever watches the player what was done: Board.PlayerInput.
public sealed class InputEventBridge
{
    /// The start cell and the direction.
    public event Action<Cell, Cell>? OnSwipeAction;
    public event Action<Cell>? OnDoubleClickAction;
    /// A tap has set off a bomb.
    public event Action? OnBombTapped;
    public event Action? OnBombsSwapped;

    public void OnSwipe(Cell start, Cell direction) => OnSwipeAction?.Invoke(start, direction);
    public void OnDoubleClick(Cell cell) => OnDoubleClickAction?.Invoke(cell);
    public void BombTapped() => OnBombTapped?.Invoke();
    public void BombsSwapped() => OnBombsSwapped?.Invoke();
}
