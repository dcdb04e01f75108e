/*
 * Keeps the shapes found on the board during one update, as absolute cells, in a list that hands
 * out its old entries again. A figure taken from it stays valid only until Clear and later calls
 * of Add overwrite it.
 */
namespace Cloudlift.Game.Match3;

/// A figure found on the board.
sealed class ActiveFigure
{
    public int Priority { get; private set; }
    public VisualTags Reward { get; private set; }
    public List<Cell> Elements { get; } = [];

    public bool HasElement(Cell cell) => Elements.Contains(cell);

    public void Set(Figure figure, Cell[] cells, Cell at)
    {
        Priority = figure.Priority;
        Reward = figure.Reward;
        Elements.Clear();
        foreach (var cell in cells)
            Elements.Add(cell + at);
    }
}

/// The figures of one update. They are used again in the next.
sealed class FigureList
{
    readonly List<ActiveFigure> made = [];

    public int Count { get; private set; }
    public ActiveFigure this[int index] => made[index];

    public void Add(Figure figure, Cell[] cells, Cell at)
    {
        // Entries past Count are left from earlier updates; a new one is made only when none is
        // left.
        if (Count == made.Count)
            made.Add(new ActiveFigure());
        made[Count++].Set(figure, cells, at);
    }

    public void Clear() => Count = 0;
}
