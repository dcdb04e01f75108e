using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Draws the light on all cells at once, below the pieces.
public sealed class FieldHighlights : Drawable, IFieldHighlights, IInstaller, ILateUpdated
{
    [Inject] readonly Board board = null!;
    [Inject] readonly Pictures pictures = null!;

    readonly Dictionary<Cell, CellHighlight> highlights = [];
    readonly Stack<CellHighlight> free = [];
    readonly List<Cell> over = [];
    Sprite sprite = null!;

    public Color LightColor { get; init; } = Color.White.WithAlpha(0.25f);
    public Color ShadowColor { get; init; } = Color.Black.WithAlpha(0.125f);
    public float FadeDuration { get; init; } = 0.2f;

    public void Install(Container container) => container.Bind<IFieldHighlights>(this);

    protected override void Created()
    {
        SortingOrder = BoardOrder.Lights;
        sprite = pictures["effects/cell_flash"];
    }

    public void Highlight(Cell cell, float duration, float delay) => Play(cell, LightColor, duration, delay);
    public void Shadow(Cell cell, float duration, float delay) => Play(cell, ShadowColor, duration, delay);

    /// What shines on a cell now.
    public Color ColorOf(Cell cell) => highlights.TryGetValue(cell, out var highlight) ? highlight.Color : Color.Clear;

    void Play(Cell cell, Color color, float duration, float delay)
    {
        if (!board.Matrix.ContainsCell(cell))
            return;
        if (!highlights.TryGetValue(cell, out var highlight))
            highlights[cell] = highlight = free.TryPop(out var used) ? used : new();
        highlight.Play(color, Time.Now + delay, duration);
    }

    public void LateUpdate()
    {
        if (highlights.Count == 0)
            return;
        foreach (var (cell, highlight) in highlights)
            if (!highlight.Update(Time.Now, FadeDuration))
                over.Add(cell);
        foreach (var cell in over)
        {
            highlights.Remove(cell, out var highlight);
            free.Push(highlight!);
        }
        over.Clear();
    }

    protected override Texture? MainTexture => sprite.Texture;

    protected override void Draw(DrawList list)
    {
        if (highlights.Count == 0)
            return;
        list.Use(sprite.Texture, Material, Own);
        foreach (var (cell, highlight) in highlights)
            if (highlight.Color is { A: > 0 } color)
                list.Quad(Object.WorldMatrix, Rect.Around(board.Positions.GetCellCenterPosition(cell), board.Positions.CellSize),
                    sprite.Picture, new Look(color));
    }
}
