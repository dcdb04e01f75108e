using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Match3;

/// The four ways in which things fall.
public static class DirectionsHelper
{
    /// The steps on either side of a way to fall. The first one is preferred.
    public static (Cell First, Cell Second) GetDiagonals(Cell gravity)
    {
        switch (gravity)
        {
            case (0, -1): return (new(-1, -1), new(1, -1));
            case (-1, 0): return (new(-1, 1), new(-1, -1));
            case (0, 1): return (new(1, 1), new(-1, 1));
            case (1, 0): return (new(1, -1), new(1, 1));
            default:
                Log.Warning($"[DirectionsHelper] THAT is not a direction! {gravity}");
                return default;
        }
    }
}
