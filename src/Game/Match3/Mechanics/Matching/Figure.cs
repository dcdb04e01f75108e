using System.Collections.Immutable;

namespace Cloudlift.Game.Match3;

/// A shape that makes a match: its cells, the ways it may be turned, and the bomb it leaves.
public sealed class Figure
{
    /// As given, turned a quarter as well, or turned all four ways.
    public enum Orientation { Single, Double, Full }

    /// The most important one first: where figures overlap, it takes the others in.
    public static readonly ImmutableArray<Figure> All =
    [
        new(0, VisualTags.Rainbow,          Orientation.Double, (0, 0), (0, 1), (0, 2), (0, 3), (0, 4)),
        new(1, VisualTags.Bomb,             Orientation.Full,   (0, 0), (0, 1), (0, 2), (1, 0), (2, 0)),
        new(2, VisualTags.Bomb,             Orientation.Full,   (0, 0), (1, 0), (2, 0), (1, 1), (1, 2)),
        // A column leaves the rocket that flies along its row, and the reverse.
        new(3, VisualTags.RocketHorizontal, Orientation.Single, (0, 0), (0, 1), (0, 2), (0, 3)),
        new(4, VisualTags.RocketVertical,   Orientation.Single, (0, 0), (1, 0), (2, 0), (3, 0)),
        new(5, VisualTags.Boomerang,        Orientation.Single, (0, 0), (0, 1), (1, 0), (1, 1)),
        new(6, VisualTags.None,             Orientation.Double, (0, 0), (0, 1), (0, 2)),
    ];

    readonly Variant[] allVariants;

    Figure(int priority, VisualTags reward, Orientation orientation, params (int X, int Y)[] cells)
    {
        Priority = priority;
        Reward = reward;
        allVariants = [.. AllVariants([.. cells.Select(c => new Cell(c.X, c.Y))], orientation).Select(v => new Variant(v))];
    }

    /// 0 is the highest.
    public int Priority { get; }

    /// None for a plain line of three.
    public VisualTags Reward { get; }

    /// Every place in the group where the figure fits, also where it overlaps others.
    internal void GetAllFigures(HashSet<Cell> group, Cell min, Cell max, FigureList found)
    {
        foreach (var variant in allVariants)
            for (var y = min.Y; y + variant.Height - 1 <= max.Y; y++)
                for (var x = min.X; x + variant.Width - 1 <= max.X; x++)
                    if (variant.Fits(group, new Cell(x, y)))
                        found.Add(this, variant.Cells, new Cell(x, y));
    }

    static IEnumerable<Cell[]> AllVariants(Cell[] cells, Orientation orientation)
    {
        yield return cells;
        if (orientation != Orientation.Single)
            yield return Normalize(cells.Select(c => new Cell(c.Y, -c.X)));
        if (orientation != Orientation.Full)
            yield break;
        yield return Normalize(cells.Select(c => -c));
        yield return Normalize(cells.Select(c => new Cell(-c.Y, c.X)));
    }

    /// Moved so that the shape touches x = 0 and y = 0.
    static Cell[] Normalize(IEnumerable<Cell> cells)
    {
        var turned = cells.ToArray();
        var corner = new Cell(turned.Min(c => c.X), turned.Min(c => c.Y));
        return [.. turned.Select(c => c - corner)];
    }

    sealed class Variant(Cell[] cells)
    {
        public readonly Cell[] Cells = cells;
        public readonly int Width = cells.Max(c => c.X) + 1, Height = cells.Max(c => c.Y) + 1;

        public bool Fits(HashSet<Cell> group, Cell at)
        {
            foreach (var cell in Cells)
                if (!group.Contains(cell + at))
                    return false;
            return true;
        }
    }
}
