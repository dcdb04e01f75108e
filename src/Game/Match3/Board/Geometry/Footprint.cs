namespace Cloudlift.Game.Match3;

/// The cells of an obstacle that covers two by two.
public static class Footprint
{
    static readonly Cell[] Steps = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)];

    /// The anchor is the lower left cell and comes first.
    public static Cell At(Cell anchor, int part) => anchor + Steps[part];

    public const int Parts = 4;

    /// Takes the places of all four cells; false when one of them has none.
    public static bool Occupy(PlaceMap places, Cell anchor)
    {
        var fits = true;
        foreach (var step in Steps)
        {
            fits &= places.Contains(anchor + step);
            places.UpdatePlaceInfo(anchor + step, isEmpty: false);
        }
        return fits;
    }
}
