using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The neighbours of one colour around a cell.
sealed class GroupsHelper(Board board)
{
    static readonly Cell[] NeighborsDelta = [Cell.Right, Cell.Left, Cell.Up, Cell.Down];

    readonly Query emptyPlaces = board.World.Query(Match.All<AccessibleComponent, FieldPlaceComponent, PositionComponent, FieldPlaceEmptyComponent>()
        .None<FieldBlockComponent, MatchingBlockComponent>());

    Dictionary<Cell, Entity> staticPlaces = null!;
    HashSet<Cell> movingPlaces = null!;

    /// How many cells away a falling item makes a group wait; 0 for never.
    public int SearchDistance { get; set; }

    /// In the order in which they joined.
    public List<Cell> Cells { get; } = [];
    public HashSet<Cell> Members { get; } = [];

    /// An item of the colour is falling right beside it, or with only empty places between: a larger figure may form.
    public bool IsWaiting { get; private set; }

    public void Grow(Cell start, Dictionary<Cell, Entity> resting, HashSet<Cell> moving)
    {
        Clear();
        (staticPlaces, movingPlaces) = (resting, moving);
        // A start that has moved on is no part of the group, but the group beside it is looked at all the same.
        Join(start);
        AddNeighborsToGroup(start);
        for (var i = 0; i < Cells.Count; i++)
            AddNeighborsToGroup(Cells[i]);
    }

    public void Add(Cell cell)
    {
        if (Members.Add(cell))
            Cells.Add(cell);
    }

    public void Clear()
    {
        Cells.Clear();
        Members.Clear();
        IsWaiting = false;
    }

    void AddNeighborsToGroup(Cell cell)
    {
        foreach (var step in NeighborsDelta)
            if (staticPlaces.ContainsKey(cell + step))
                Join(cell + step);
    }

    void Join(Cell cell)
    {
        if (movingPlaces.Contains(cell) || !Members.Add(cell))
            return;
        Cells.Add(cell);
        IsWaiting = IsWaiting || IsNextToMoving(cell);
    }

    bool IsNextToMoving(Cell cell)
    {
        if (movingPlaces.Count == 0)
            return false;
        foreach (var step in NeighborsDelta)
            for (var distance = 1; distance <= SearchDistance; distance++)
            {
                var seen = cell + step * distance;
                if (emptyPlaces.Contains(board.Places[seen]))
                    continue;
                if (movingPlaces.Contains(seen))
                    return true;
                break;
            }
        return false;
    }
}
