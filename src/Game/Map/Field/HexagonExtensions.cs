using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

public static class HexagonExtensions
{
    /// The rings around a cell, each 6 cells longer than the one before. The first ring is 1.
    public static IEnumerable<MapCell> EnumerateHex(MapCell origin, int lowestDepth, int highestDepth)
    {
        var corner = origin;
        for (var ring = 1; ring <= highestDepth; ring++)
        {
            corner = TopRight(corner);
            if (ring < lowestDepth)
                continue;
            var cell = corner;
            foreach (var step in directions)
                for (var i = 0; i < ring; i++)
                {
                    yield return cell;
                    cell = step(cell);
                }
        }
    }

    static readonly Func<MapCell, MapCell>[] directions =
    [
        cell => Diagonal(cell, -1, right: true), cell => Diagonal(cell, -1, right: false), cell => cell with { X = cell.X - 1 },
        cell => Diagonal(cell, 1, right: false), TopRight, cell => cell with { X = cell.X + 1 },
    ];

    static MapCell TopRight(MapCell cell) => Diagonal(cell, 1, right: true);

    static MapCell Diagonal(MapCell cell, int up, bool right)
    {
        var odd = cell.Y + up & 1;
        return new(cell.X + (right ? odd : odd - 1), cell.Y + up);
    }
}
