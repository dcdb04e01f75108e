using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// Cells under one cloud: it opens as a whole.
public sealed class CloudRegion(char id, IReadOnlyList<MapCell> cells)
{
    /// Seconds for a unit of the way from the opening, and for all of it: a large one goes faster.
    const float Spreading = 0.26f, Longest = 1.9f;

    /// As it is called in the file.
    public char Id => id;
    public IReadOnlyList<MapCell> Cells => cells;

    /// Still there.
    public bool IsActive { get; private set; } = true;

    /// Where it parted, and how far it is from there to the last of its cells.
    public Vector2 Opening { get; private set; }
    public float Reach { get; private set; }

    /// All of it goes up at once, in one piece.
    public bool IsLifted { get; set; }

    /// Seconds after it opened until this place is reached.
    public float PartsAfter(Vector2 place) => IsLifted ? 0 : Vector2.Distance(Opening, place) * Math.Min(Spreading, Longest / Reach);

    /// From this cell on. It opens once.
    internal void Open(MapCell from)
    {
        if (!IsActive)
            return;
        IsActive = false;
        Opening = ExplorationTilePosition.CellCenterToWorld(from);
        Reach = Math.Max(1, cells.Max(cell => Vector2.Distance(Opening, ExplorationTilePosition.CellCenterToWorld(cell))));
    }
}
