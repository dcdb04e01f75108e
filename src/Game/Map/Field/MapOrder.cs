namespace Cloudlift.Game.Map.Field;

/// What lies over what in the world of the map. Within Standing the place on the ground decides.
public static class MapOrder
{
    public const int Sky = -100, Ground = -50, Shade = -40, Route = -30, Standing = 0, Air = 40, Night = 50;
}
