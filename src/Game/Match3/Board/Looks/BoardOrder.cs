namespace Cloudlift.Game.Match3;

/// What lies over what on the board, from the sky to the sparks: sorting orders. Within one order depth decides.
public static class BoardOrder
{
    public const int Sky = -100, Field = -50, Carpet = -40, Fresco = -35, Earth = -30, Sand = -24, Fixtures = -20;

    /// Explosions light the ground up.
    public const int Lights = -10;

    /// Pieces and obstacles; up to four pictures of a view lie over each other.
    public const int Items = 0;

    public const int Walls = 10, Mist = 20;

    /// Around the frame that is played.
    public const int Dusk = 23;

    public const int Explosions = 25, Crumbs = 30, Flights = 40;
}
