namespace Cloudlift.Engine.Mathematics;

/// A cell of a map of hexagons, its rows numbered upwards; odd rows lie half a cell to the right.
public readonly record struct MapCell(int X, int Y);
