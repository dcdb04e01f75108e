namespace Cloudlift.Game.Match3;

/// Finds teleports that cannot work together. Each answer lists the ids of those at fault.
public static class TeleportCheckHelper
{
    /// Teleports that end where they begin.
    public static List<int> CheckEachTeleport(IReadOnlyList<TeleportInfoScheme> pairs) =>
        [.. pairs.Where(pair => In(pair) == Out(pair)).Select(pair => pair.Id)];

    /// Teleports whose entrance or exit another one has too, and those that are chained to others more than once:
    /// one may begin where another ends, but no third one may follow.
    public static List<int> CheckAllTeleports(IReadOnlyList<TeleportInfoScheme> pairs)
    {
        var wrong = new List<int>();
        var entrances = Ends(pairs, In, wrong);
        var exits = Ends(pairs, Out, wrong);
        var chained = new HashSet<int>();
        foreach (var (cell, id) in entrances)
            if (exits.TryGetValue(cell, out var other) && other != id)
            {
                if (!chained.Add(id))
                    wrong.Add(id);
                if (!chained.Add(other))
                    wrong.Add(other);
            }
        return wrong;
    }

    static Dictionary<Cell, int> Ends(IReadOnlyList<TeleportInfoScheme> pairs, Func<TeleportInfoScheme, Cell> end, List<int> shared)
    {
        var ends = new Dictionary<Cell, int>();
        foreach (var pair in pairs)
            if (!ends.TryAdd(end(pair), pair.Id))
                shared.Add(ends[end(pair)]);
        return ends;
    }

    static Cell In(TeleportInfoScheme pair) => new(pair.InX, pair.InY);
    static Cell Out(TeleportInfoScheme pair) => new(pair.OutX, pair.OutY);
}
