using System.Numerics;

namespace Cloudlift.Engine.Entities;

/// A set of component types that entities have. An entity changes by a step from one set to another, and each step
/// remembers which queries it concerns: a change costs no more than what it changes, however many queries there are.
sealed class Archetype
{
    readonly Dictionary<int, Step> steps = [];
    Query[] matching = [];
    int queriesSeen = -1;

    /// One bit a type, without empty words at the end.
    public required ulong[] Bits { get; init; }

    public sealed class Step
    {
        public required Archetype To { get; init; }
        public required int QueriesOfType { get; init; }
        public required Query[] Left { get; init; }
        public required Query[] Entered { get; init; }
    }

    public bool Has(int type)
    {
        var word = type >> 6;
        return word < Bits.Length && (Bits[word] & (1UL << type)) != 0;
    }

    /// Types in the order of their numbers.
    public IEnumerable<int> Types()
    {
        for (var word = 0; word < Bits.Length; word++)
            for (var left = Bits[word]; left != 0; left &= left - 1)
                yield return (word << 6) + BitOperations.TrailingZeroCount(left);
    }

    /// To the set with this type added or taken away. Queries are those that name the type.
    public Step With(int type, List<Query> queries, ArchetypeTable table) =>
        steps.TryGetValue(type, out var step) && step.QueriesOfType == queries.Count
            ? step
            : steps[type] = NewStep(step?.To ?? table.Find(Toggled(type)), queries);

    Step NewStep(Archetype to, List<Query> queries)
    {
        List<Query> left = [], entered = [];
        foreach (var query in queries)
            if (query.Matches(this) is var matched && matched != query.Matches(to))
                (matched ? left : entered).Add(query);
        return new Step { To = to, QueriesOfType = queries.Count, Left = [.. left], Entered = [.. entered] };
    }

    /// The queries that entities with just these components match.
    public Query[] Matching(List<Query> all)
    {
        if (queriesSeen == all.Count)
            return matching;
        queriesSeen = all.Count;
        return matching = [.. all.Where(q => q.Matches(this))];
    }

    ulong[] Toggled(int type)
    {
        var bits = new ulong[Math.Max(Bits.Length, (type >> 6) + 1)];
        Bits.CopyTo(bits, 0);
        bits[type >> 6] ^= 1UL << type;
        var length = bits.Length;
        while (length > 0 && bits[length - 1] == 0)
            length--;
        return bits[..length];
    }
}

/// All sets that occurred in a world, each once.
sealed class ArchetypeTable : IEqualityComparer<ulong[]>
{
    readonly Dictionary<ulong[], Archetype> known;

    public ArchetypeTable()
    {
        known = new(this);
        Empty = Find([]);
    }

    public Archetype Empty { get; }

    public Archetype Find(ulong[] bits) => known.TryGetValue(bits, out var archetype) ? archetype : known[bits] = new Archetype { Bits = bits };

    public bool Equals(ulong[]? a, ulong[]? b) => a.AsSpan().SequenceEqual(b);

    public int GetHashCode(ulong[] bits)
    {
        var hash = new HashCode();
        foreach (var word in bits)
            hash.Add(word);
        return hash.ToHashCode();
    }
}
