using System.Runtime.CompilerServices;

namespace Cloudlift.Engine.Entities;

/// The living entities that match, in the order of their creation, always up to date.
///
/// Walking it is safe while entities change: the walk sees the entities that matched when it began,
/// and skips those that have stopped matching since.
public sealed class Query
{
    readonly World world;
    readonly int[] all, any, none;
    EntityList matching = new();
    EntityList? spare;

    internal Query(World world, Match match)
    {
        this.world = world;
        Match = match;
        all = Ids(match.RequiredTypes);
        any = Ids(match.AnyTypes);
        none = Ids(match.ExcludedTypes);
    }

    public Match Match { get; }

    /// Changes whenever an entity starts or stops matching, so that others can keep what they worked out from the result.
    public int Version { get; private set; }

    public bool IsEmpty => matching.Count == 0;
    public int Count => matching.Count;

    /// The oldest match, or the null entity.
    public Entity First => matching.Count > 0 ? matching.Items[0] : Entity.Null;

    /// The only match. Anything but exactly one is an error.
    public Entity Single => matching.Count == 1
        ? matching.Items[0]
        : throw new InvalidOperationException($"Expected a single entity with {Match}, found {matching.Count}");

    public bool TrySingle(out Entity entity)
    {
        entity = matching.Count == 1 ? matching.Items[0] : Entity.Null;
        return matching.Count == 1;
    }

    public bool Contains(Entity entity) => world.Exists(entity) && Matches(entity.Index);

    /// The entities as they stand now, for code that keeps them.
    public Entity[] ToArray() => matching.Items.AsSpan(0, matching.Count).ToArray();

    public Enumerator GetEnumerator() => new(this);

    /// Only the entities whose component has this value (a value that many share, such as the emitter they belong to).
    public Filtered<T> With<T>(T value) where T : IEquatable<T> => new(this, value);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal bool Matches(int slot)
    {
        var bits = world.Bits(slot);
        foreach (var id in all)
            if ((bits[id >> 6] & (1UL << id)) == 0)
                return false;
        foreach (var id in none)
            if ((bits[id >> 6] & (1UL << id)) != 0)
                return false;
        if (any.Length == 0)
            return true;
        foreach (var id in any)
            if ((bits[id >> 6] & (1UL << id)) != 0)
                return true;
        return false;
    }

    /// Called after every change that could matter to this query.
    internal void Refresh(Entity entity)
    {
        var at = Find(entity);
        if (Matches(entity.Index))
        {
            if (at < 0)
                ForWriting().Insert(~at, entity);
        }
        else if (at >= 0)
            ForWriting().RemoveAt(at);
    }

    internal void Forget(Entity entity)
    {
        var at = Find(entity);
        if (at >= 0)
            ForWriting().RemoveAt(at);
    }

    int Find(Entity entity)
    {
        var items = matching.Items;
        var age = world.Age(entity.Index);
        int low = 0, high = matching.Count - 1;
        // The newest entity is the one most often added.
        if (high >= 0 && world.Age(items[high].Index) < age)
            return ~(high + 1);
        while (low <= high)
        {
            var middle = (low + high) >> 1;
            var other = world.Age(items[middle].Index);
            if (other == age)
                return middle;
            if (other < age)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return ~low;
    }

    /// A list that somebody walks stays as it is; the change goes into a copy.
    EntityList ForWriting()
    {
        Version++;
        if (matching.Walkers == 0)
            return matching;
        var copy = spare ?? new EntityList();
        spare = null;
        copy.CopyFrom(matching);
        return matching = copy;
    }

    void EndWalk(EntityList walked)
    {
        if (--walked.Walkers == 0 && walked != matching)
            spare = walked;
    }

    static int[] Ids(IReadOnlyList<ComponentType> types) => [.. types.Select(t => t.Id)];

    internal sealed class EntityList
    {
        public Entity[] Items = new Entity[8];
        public int Count;
        public int Walkers;

        public void Insert(int at, Entity entity)
        {
            if (Count == Items.Length)
                Array.Resize(ref Items, Count * 2);
            Array.Copy(Items, at, Items, at + 1, Count - at);
            Items[at] = entity;
            Count++;
        }

        public void RemoveAt(int at) => Array.Copy(Items, at + 1, Items, at, --Count - at);

        public void CopyFrom(EntityList other)
        {
            if (Items.Length < other.Count + 1)
                Items = new Entity[other.Items.Length + 1];
            Array.Copy(other.Items, Items, other.Count);
            Count = other.Count;
        }
    }

    public struct Enumerator : IDisposable
    {
        readonly Query query;
        readonly EntityList walked;
        int at;

        internal Enumerator(Query query)
        {
            this.query = query;
            walked = query.matching;
            walked.Walkers++;
            at = -1;
        }

        public readonly Entity Current => walked.Items[at];

        public bool MoveNext()
        {
            while (++at < walked.Count)
                if (walked == query.matching || query.Contains(walked.Items[at]))
                    return true;
            return false;
        }

        public readonly void Dispose() => query.EndWalk(walked);
    }

    public readonly struct Filtered<T>(Query query, T value) where T : IEquatable<T>
    {
        public FilteredEnumerator<T> GetEnumerator() => new(query, value);

        public bool IsEmpty
        {
            get
            {
                foreach (var _ in this)
                    return false;
                return true;
            }
        }
    }

    public struct FilteredEnumerator<T>(Query query, T value) : IDisposable where T : IEquatable<T>
    {
        Enumerator inner = query.GetEnumerator();

        public readonly Entity Current => inner.Current;

        public bool MoveNext()
        {
            while (inner.MoveNext())
                if (query.world.Get<T>(inner.Current).Equals(value))
                    return true;
            return false;
        }

        public readonly void Dispose() => inner.Dispose();
    }
}
