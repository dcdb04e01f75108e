using System.Numerics;

namespace Cloudlift.Game.Match3;

/// The picture of one item, as the rules see it. They only tell it what happens, and never ask:
///     Board.Views[item].OnSpawn();
///
/// The entity keeps its view until it is destroyed, even after the view has gone back to its pool.
/// Calls on such a view do nothing, and the pool lends it out again only once the old entity is gone.
public interface IItemView
{
    /// What only some kinds can show: ITrayView, IBushView or ICarpetView.
    object? ViewStrategy => null;

    // ---- Place. Depth is the view's own business; z is ignored.

    void FixPosition(Vector3 position) { }
    /// Among the layers of an obstacle: lower layers lie further back.
    void FixPositionIncludingLayer(Vector3 position) { }
    /// On the way from cell to cell; above all others when the player moves it.
    void MoveTo(Vector2 position, bool isAbove = false) { }

    // ---- Seen or not

    void HideVisual() { }
    void ShowVisual() { }
    void ShowVisual(Vector3 position) { }
    /// Takes the picture away for good.
    void ReturnToPool() { }

    /// The picture of a layer, from 0 for the last one left; below 0 the view goes back to its pool.
    void SetLayerIcon(int layer) { }
    /// Shows what lies under an effect, or nothing.
    void InitUnderLayer(IItemView? below) { }

    // ---- What happens to the item; the view plays it

    void OnIdle() { }
    void OnSpawn() { }
    /// It has landed, at this speed.
    void OnMoveEnd(float speed) { }
    /// Another bomb has come to it: it swells into what they do together.
    void OnCombo() { }
    /// It is collected; the view goes back to its pool when the animation is over.
    void OnCollect() { }
    /// Looks the same, but nothing that answers to a collection hears of it.
    void HideAnimated() { }
    /// Layers left. With checkMin it never shows more than it did.
    void OnLayerChange(int targetLevel, bool checkMin) { }
    /// The way to swap it; (0, 0) to tap it.
    void OnHint(Cell direction) { }
    void OnShake() { }
    void OnToOff() { }

    bool IsFigure { set { } }
    bool IsFigureRoot { set { } }
}

/// A piece of carpet.
public interface ICarpetView
{
    /// Out of the carpet on that side, after so many seconds. Without a side, (0, 0), it just appears.
    void RollOut(Cell from, float delay);
}

/// The tray with its berries.
public interface ITrayView
{
    void InitBerries(ReadOnlySpan<VisualTags> tags);
    /// Where the berry was, in the world.
    Vector3 HideBerry(VisualTags colour);
}

/// The bush with its flowers, counted from 0.
public interface IBushView
{
    /// Where the flower was, in the world.
    Vector3 PickFlower(int index);
}
