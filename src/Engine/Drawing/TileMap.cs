/*
 * Keeps at most one sprite a cell, sorted by key, and hands them to the draw list in that order.
 */
using System.Numerics;
using Cloudlift.Engine.Mathematics;

namespace Cloudlift.Engine.Drawing;

/// Pictures on the cells of a hexagonal map, the rows drawn from back to front.
public sealed class TileMap(HexGrid grid) : Drawable
{
    /// <summary>
    /// Row is the cell's Y negated: Y 3 becomes -3 and comes before Y 0.
    /// </summary>
    readonly SortedDictionary<(int Row, int X), Sprite> tiles = [];

    public Sprite? this[MapCell cell]
    {
        get => tiles.GetValueOrDefault((-cell.Y, cell.X));
        set
        {
            // Removing the key keeps nulls out, so drawing needs no check.
            if (value is null)
                tiles.Remove((-cell.Y, cell.X));
            else
                tiles[(-cell.Y, cell.X)] = value;
        }
    }

    protected internal override Texture? MainTexture => tiles.Count > 0 ? tiles.First().Value.Texture : null;

    protected internal override void Draw(DrawList list)
    {
        // Negating the row again gives back the cell's Y.
        foreach (var ((row, x), sprite) in tiles)
            list.Sprite(sprite, Matrix3x2.CreateTranslation(grid.Centre(new(x, -row))) * Object.WorldMatrix, Look, Material, Own);
    }
}
