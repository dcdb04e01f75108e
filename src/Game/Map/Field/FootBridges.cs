using System.Numerics;

namespace Cloudlift.Game.Map.Field;

/// Where people walk above the ground: they keep to the middle of a bridge's deck, and are drawn as high as it is there.
public sealed class FootBridges
{
    /// So far from its middle line somebody is still on it.
    const float HalfWidth = 0.36f;

    const float Rounding = 0.001f;

    /// From end to end, the height as z.
    readonly Dictionary<int, Vector3[]> decks = [];

    /// Place: where the thing's foot stands. None: nobody walks over it (any more).
    public void Set(int thing, Vector2 place, Vector3[]? deck)
    {
        if (deck is null)
            decks.Remove(thing);
        else
            decks[thing] = [.. deck.Select(point => point + new Vector3(place, 0))];
    }

    /// Above the ground; 0 beside all decks.
    public float HeightAt(Vector2 place)
    {
        foreach (var deck in decks.Values)
            if (IsOver(deck, place, out var along))
                return PointAt(deck, along).Z;
        return 0;
    }

    public bool IsOver(Vector2 place)
    {
        foreach (var deck in decks.Values)
            if (IsOver(deck, place, out _))
                return true;
        return false;
    }

    /// The first part of a way that lies over a deck, as indices into it, and the points that take its place, in walking order.
    public (int From, int To, List<Vector2> Deck)? FindCrossing(IReadOnlyList<Vector2> way)
    {
        foreach (var deck in decks.Values)
        {
            var from = 0;
            while (from < way.Count && !IsOver(deck, way[from], out _))
                from++;
            if (from == way.Count)
                continue;
            var to = from;
            while (to + 1 < way.Count && IsOver(deck, way[to + 1], out _))
                to++;
            // Who begins or stops on it walks only a part.
            var begin = from > 0 ? MathF.Round(AlongOf(deck, way[from - 1])) : AlongOf(deck, way[0]);
            var end = to + 1 < way.Count ? MathF.Round(AlongOf(deck, way[to + 1])) : AlongOf(deck, way[to]);
            List<Vector2> points = [.. deck.Select(point => new Vector2(point.X, point.Y))
                .Where(point => AlongOf(deck, point) is var along && along > Math.Min(begin, end) - Rounding && along < Math.Max(begin, end) + Rounding)];
            if (end < begin)
                points.Reverse();
            return (from, to, points);
        }
        return null;
    }

    /// 0 at one end, 1 at the other.
    static float AlongOf(Vector3[] deck, Vector2 place)
    {
        var (start, end) = (new Vector2(deck[0].X, deck[0].Y), new Vector2(deck[^1].X, deck[^1].Y));
        return Math.Clamp(Vector2.Dot(place - start, end - start) / Vector2.DistanceSquared(start, end), 0, 1);
    }

    static bool IsOver(Vector3[] deck, Vector2 place, out float along)
    {
        along = AlongOf(deck, place);
        return along is > 0 and < 1 && Vector2.Distance(place, Vector2.Lerp(new(deck[0].X, deck[0].Y), new(deck[^1].X, deck[^1].Y), along)) < HalfWidth;
    }

    static Vector3 PointAt(Vector3[] deck, float along)
    {
        for (var i = 1; i < deck.Length; i++)
        {
            var (before, next) = (AlongOf(deck, new(deck[i - 1].X, deck[i - 1].Y)), AlongOf(deck, new(deck[i].X, deck[i].Y)));
            if (along <= next)
                return Vector3.Lerp(deck[i - 1], deck[i], (along - before) / (next - before));
        }
        return deck[^1];
    }
}
