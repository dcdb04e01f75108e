using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Game.Map.Field;

/// Where the cells lie in the world.
public static class ExplorationTilePosition
{
    public static readonly HexGrid Grid = new(1, 0.544f);

    public static Vector2 CellCenterToWorld(MapCell cell) => Grid.Centre(cell);
    public static MapCell WorldToCell(Vector2 worldPoint) => Grid.CellAt(worldPoint);
}
