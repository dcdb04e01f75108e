namespace Cloudlift.Game.Match3;

/// Works out, once a level, which ways things may take from place to place. Teleports and gravities that turn can lead
/// back to where something came from; there it would run in circles for ever. Such a way is left out, so every board rests.
sealed class FallWays
{
    const int WaysOfPlace = 3;

    readonly Dictionary<Cell, int> numbers = [];
    // The ways that have been taken in, by the number of their place; and who has been asked in which search.
    readonly int[] targets, asked;
    readonly Stack<int> open = [];
    int search;

    public FallWays(IReadOnlyCollection<Cell> places)
    {
        foreach (var place in places)
            numbers.TryAdd(place, numbers.Count);
        targets = new int[numbers.Count * WaysOfPlace];
        asked = new int[numbers.Count];
        Array.Fill(targets, -1);
    }

    /// True when the way leads on; false when it would lead back to its start, by the ways that came before it.
    public bool TryAdd(Cell from, Cell to)
    {
        // What lies outside leads nowhere.
        if (!numbers.TryGetValue(from, out var start) || !numbers.TryGetValue(to, out var end))
            return true;
        if (LeadsTo(end, start))
            return false;
        targets[Array.IndexOf(targets, -1, start * WaysOfPlace, WaysOfPlace)] = end;
        return true;
    }

    bool LeadsTo(int from, int wanted)
    {
        search++;
        open.Clear();
        open.Push(from);
        while (open.TryPop(out var place))
        {
            if (place == wanted)
                return true;
            if (asked[place] == search)
                continue;
            asked[place] = search;
            for (var way = 0; way < WaysOfPlace; way++)
                if (targets[place * WaysOfPlace + way] is >= 0 and var next)
                    open.Push(next);
        }
        return false;
    }
}
