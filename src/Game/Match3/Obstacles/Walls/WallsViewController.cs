using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Match3;

/// How walls meet at a point: not at all, two in one line, or in a corner or crossing.
public enum WallBindingType { NoBinding, SingleBinding, CrossBinding }

/// Draws a knob wherever walls meet, a larger one at corners and crossings.
public sealed class WallsViewController : Drawable, IWallViews
{
    const string Rail = "board/WallHorizontal_";

    /// The end of a rail in its picture, and what it is drawn like, in cells.
    static readonly PixelRect Knob = new(0, 10, 28, 28);
    const float SingleSize = 0.2f, CrossSize = 0.3f;

    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    readonly List<(WallComponent Wall, M3ViewController View)> walls = [];
    readonly Dictionary<Cell, (WallBindingType Type, M3ViewController View)> bindings = [];

    /// Many come and go together: they are joined before they are drawn.
    bool isStale;

    /// By the layers of the wall, as its own pictures are.
    Sprite[] knobs = [];

    protected override void Created()
    {
        SortingOrder = BoardOrder.Walls + 5;
        knobs = [.. Enumerable.Range(1, WallSheet.Horizontal.Look!.Layers.Length).Select(layer => KnobOf(pictures[$"{Rail}{layer}"]))];
        board.Views.Walls = this;
    }

    public void AddWall(in WallComponent wall, IItemView view)
    {
        if (view is not M3ViewController shown)
            return;
        walls.Add((wall, shown));
        isStale = true;
    }

    public void RemoveWall(in WallComponent wall)
    {
        var gone = wall;
        walls.RemoveAll(other => other.Wall == gone);
        isStale = true;
    }

    /// <param name="point">a corner of cells, named by the cell to its upper right</param>
    public static WallBindingType BindingAt(Cell point, IEnumerable<WallComponent> walls)
    {
        var (upright, lying) = (0, 0);
        foreach (var wall in walls)
            if (wall.StartPosition == point || wall.EndPosition == point)
                _ = wall.IsVertical ? upright++ : lying++;
        return upright + lying < 2 ? WallBindingType.NoBinding
            : upright > 0 && lying > 0 ? WallBindingType.CrossBinding : WallBindingType.SingleBinding;
    }

    void UpdateBindings()
    {
        isStale = false;
        bindings.Clear();
        foreach (var (wall, view) in walls)
            foreach (var point in (ReadOnlySpan<Cell>)[wall.StartPosition, wall.EndPosition])
                if (BindingAt(point, walls.Select(other => other.Wall)) is var type and not WallBindingType.NoBinding)
                    bindings[point] = (type, view);
    }

    protected override Texture? MainTexture => knobs[0].Texture;

    protected override void Draw(DrawList list)
    {
        if (isStale)
            UpdateBindings();
        if (bindings.Count == 0)
            return;
        list.Use(knobs[0].Texture, Material, Own);
        foreach (var (point, (type, view)) in bindings)
        {
            var at = Rect.Around(board.Positions.GetBottomLeftPosition(point),
                board.Positions.CellSize * (type == WallBindingType.CrossBinding ? CrossSize : SingleSize));
            list.Quad(Object.WorldMatrix, at, knobs[Math.Clamp(view.VisualLayer, 0, knobs.Length - 1)].Picture, Look);
        }
    }

    static Sprite KnobOf(Sprite rail) => new(rail.Texture, Knob with { X = rail.Rectangle.X + Knob.X, Y = rail.Rectangle.Y + Knob.Y });
}
