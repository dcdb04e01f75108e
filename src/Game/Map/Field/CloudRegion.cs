using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// Cells under one cloud: it opens as a whole.
public sealed class CloudRegion(char id, IReadOnlyList<MapCell> cells)
{
    /// As it is called in the file.
    public char Id => id;
    public IReadOnlyList<MapCell> Cells => cells;

    /// From where it parted.
    public MapCell OpenedAt { get; internal set; }

    /// Still there.
    public bool IsActive { get; internal set; } = true;
}
