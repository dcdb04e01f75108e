using System.Numerics;

namespace Cloudlift.Game.Map.Npcs;

/// The way on which somebody is, for those who could run into them.
sealed class NpcCourse
{
    /// The ground is seen from above: a step away from the eye is shorter on the screen.
    const float Slant = 0.628f;

    public List<Vector2> Way { get; private set; } = [];

    /// Of its points the one that comes next.
    public int Next { get; set; }

    /// Units of the ground a second; 0 for who stands or waits.
    public float Pace { get; set; }

    public void Begin(List<Vector2> way) => (Way, Next) = (way, 1);

    public void End() => (Next, Pace) = (Way.Count, 0);

    /// From this place it leads over that one, or close by.
    public bool Passes(Vector2 from, Vector2 place)
    {
        const float Near = 0.6f;
        var last = OnGround(from - place);
        for (var i = Next; i < Way.Count; i++)
        {
            var next = OnGround(Way[i] - place);
            if (NearestToZero(last, next).LengthSquared() < Near * Near)
                return true;
            last = next;
        }
        return false;
    }

    /// Where somebody who is here now will be after so many seconds, if nothing holds them up.
    public Vector2 PlaceAfter(Vector2 from, float seconds)
    {
        var far = Pace * seconds;
        for (var i = Next; i < Way.Count && far > 0; i++)
        {
            var left = Way[i] - from;
            if (OnGround(left).Length() is var length && length > far)
                return from + left * (far / length);
            (from, far) = (Way[i], far - length);
        }
        return from;
    }

    /// The point of a line that is nearest to 0.
    public static Vector2 NearestToZero(Vector2 from, Vector2 to)
    {
        var line = to - from;
        return from + line * Math.Clamp(-Vector2.Dot(from, line) / Math.Max(line.LengthSquared(), 0.0001f), 0, 1);
    }

    public static Vector2 OnGround(Vector2 onScreen) => onScreen with { Y = onScreen.Y / Slant };

    /// Where somebody looks who goes that way, in degrees.
    public static float Direction(Vector2 way) => MathF.Atan2(way.Y, way.X) * (180 / MathF.PI);
    public static Vector2 OnScreen(Vector2 onGround) => onGround with { Y = onGround.Y * Slant };
}
