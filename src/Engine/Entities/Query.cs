using System.Numerics;
using System.Runtime.CompilerServices;

namespace Cloudlift.Engine.Entities;

/// The living entities that match, in the order of their creation, always up to date.
///
/// Walking it is safe while entities change: the walk sees the entities that matched when it began,
/// and skips those that have stopped matching since.
public sealed class Query
{
    // Who matches is one bit a slot, flipped at once by every change. The list in order of creation is brought
    // up to date only when somebody reads it: most changes are undone before anybody looks.
    readonly World world;
    readonly int[] all, any, none;
    ulong[] matching = new ulong[4];
    ulong[] listed = new ulong[4];
    int listedVersion;
    EntityList list = new();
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

    public int Count { get; private set; }
    public bool IsEmpty => Count == 0;

    /// The oldest match, or the null entity.
    public Entity First => Count > 0 ? Listed().Items[0] : Entity.Null;

    /// The only match. Anything but exactly one is an error.
    public Entity Single => Count == 1
        ? Listed().Items[0]
        : throw new InvalidOperationException($"Expected a single entity with {Match}, found {Count}");

    public bool TrySingle(out Entity entity)
    {
        entity = Count == 1 ? Listed().Items[0] : Entity.Null;
        return Count == 1;
    }

    public bool Contains(Entity entity) => world.Exists(entity) && Has(matching, entity.Index);

    /// The entities as they stand now, for code that keeps them.
    public Entity[] ToArray() => Listed().Items.AsSpan(0, Count).ToArray();

    public Enumerator GetEnumerator() => new(this);

    // ---- Kept up to date by the world

    internal bool Matches(Archetype archetype)
    {
        foreach (var type in all)
            if (!archetype.Has(type))
                return false;
        foreach (var type in none)
            if (archetype.Has(type))
                return false;
        foreach (var type in any)
            if (archetype.Has(type))
                return true;
        return any.Length == 0;
    }

    internal void Enter(int slot) => Flip(slot, 1);
    internal void Leave(int slot) => Flip(slot, -1);

    void Flip(int slot, int change)
    {
        if (slot >> 6 >= matching.Length)
        {
            Array.Resize(ref matching, Math.Max((slot >> 6) + 1, matching.Length * 2));
            Array.Resize(ref listed, matching.Length);
        }
        matching[slot >> 6] ^= 1UL << slot;
        Count += change;
        Version++;
    }

    static int[] Ids(IReadOnlyList<ComponentType> types) => [.. types.Select(t => t.Id)];

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static bool Has(ulong[] bits, int slot) => slot >> 6 < bits.Length && (bits[slot >> 6] & (1UL << slot)) != 0;

    // ---- The list in order

    EntityList Listed()
    {
        if (listedVersion == Version)
            return list;
        listedVersion = Version;
        var updated = ForWriting();

        // Out goes who left, and who was followed by another entity in the same slot.
        var kept = 0;
        for (var i = 0; i < updated.Count; i++)
        {
            var entity = updated.Items[i];
            if (Has(matching, entity.Index) && world.Exists(entity))
                updated.Items[kept++] = entity;
            else
                listed[entity.Index >> 6] &= ~(1UL << entity.Index);
        }
        updated.Count = kept;

        for (var word = 0; word < matching.Length; word++)
            for (var missing = matching[word] & ~listed[word]; missing != 0; missing &= missing - 1)
                updated.Insert(world.At((word << 6) + BitOperations.TrailingZeroCount(missing)), world);
        matching.CopyTo(listed, 0);
        return updated;
    }

    /// A list that somebody walks stays as it is; the change goes into a copy.
    EntityList ForWriting()
    {
        if (list.Walkers == 0)
            return list;
        var copy = spare ?? new EntityList();
        spare = null;
        copy.CopyFrom(list);
        return list = copy;
    }

    void EndWalk(EntityList walked)
    {
        if (--walked.Walkers == 0 && walked != list)
            spare = walked;
    }

    internal sealed class EntityList
    {
        public Entity[] Items = new Entity[8];
        public int Count;
        public int Walkers;

        /// Among the others by age; the newest entity is the one most often added.
        public void Insert(Entity entity, World world)
        {
            if (Count == Items.Length)
                Array.Resize(ref Items, Count * 2);
            var age = world.Age(entity.Index);
            var at = Count++;
            for (; at > 0 && world.Age(Items[at - 1].Index) > age; at--)
                Items[at] = Items[at - 1];
            Items[at] = entity;
        }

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
        readonly int version;
        int at;

        internal Enumerator(Query query)
        {
            this.query = query;
            walked = query.Listed();
            walked.Walkers++;
            version = query.Version;
            at = -1;
        }

        public readonly Entity Current => walked.Items[at];

        public bool MoveNext()
        {
            while (++at < walked.Count)
                if (version == query.Version || query.Contains(walked.Items[at]))
                    return true;
            return false;
        }

        public readonly void Dispose() => query.EndWalk(walked);
    }
}
