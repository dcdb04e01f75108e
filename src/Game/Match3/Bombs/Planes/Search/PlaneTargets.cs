using Cloudlift.Engine.Chance;

namespace Cloudlift.Game.Match3;

/// Cells for planes, best first. A cell that stands here twice can be given to two planes.
public sealed class PlaneTargets(RandomHelper random)
{
    readonly List<Cell> cells = [], group = [];
    readonly HashSet<Cell> known = [];

    public int Count => cells.Count;
    public Cell this[int place] => cells[place];

    public List<Cell>.Enumerator GetEnumerator() => cells.GetEnumerator();

    public bool Contains(Cell cell) => known.Contains(cell);

    public void Add(Cell cell)
    {
        known.Add(cell);
        cells.Add(cell);
    }

    public void Add(PlaneTargets others)
    {
        foreach (var cell in others.cells)
            Add(cell);
    }

    /// Cells that are as good as each other: they follow in any order with <see cref="AddGroup"/>.
    public void AddToGroup(Cell cell) => group.Add(cell);

    public void AddGroup()
    {
        random.Shuffle(group);
        foreach (var cell in group)
            Add(cell);
        group.Clear();
    }

    public void Clear()
    {
        cells.Clear();
        known.Clear();
        group.Clear();
    }
}
