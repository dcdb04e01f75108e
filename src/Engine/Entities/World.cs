using System.Numerics;
using System.Runtime.CompilerServices;

namespace Cloudlift.Engine.Entities;

/// Marks an entity that is only there to be copied: queries pass it over unless they name this tag.
public struct Template;

/// Entities, their components, the queries over them, and the systems that change them, in one explicit order.
///
/// Every change applies at once and is seen by the next query. Changes to an entity that is gone do nothing.
public sealed class World : IDisposable
{
    readonly Dictionary<string, Query> queries = [];
    readonly List<EntitySystem> systems = [];
    readonly Dictionary<Type, EntitySystem> systemsByType = [];

    Pool?[] pools = new Pool[512];
    List<Query>?[] queriesByType = new List<Query>[512];
    readonly List<Query> allQueries = [];
    Query?[] queriesByShape = new Query[64];

    readonly ArchetypeTable table = new();
    Archetype[] archetypes = new Archetype[256];
    int[] versions = new int[256];
    long[] ages = new long[256];
    bool[] alive = new bool[256];
    int slots;
    long created;
    readonly Stack<int> free = [];

    public World(string name)
    {
        Name = name;
        EndOfFrame = new Changes(this);
    }

    public string Name { get; }
    public bool IsAlive { get; private set; } = true;
    public int EntityCount => slots - free.Count;

    /// Counts the updates of this world, from 1 in the first.
    public int Frame { get; private set; }

    /// Changes that are applied after the last system of a frame.
    public Changes EndOfFrame { get; }

    public IReadOnlyList<EntitySystem> Systems => systems;

    // ---- Entities

    public Entity Create()
    {
        if (!free.TryPop(out var slot))
        {
            slot = slots++;
            if (slot == versions.Length)
                GrowSlots();
        }
        if (++versions[slot] <= 0)
            versions[slot] = 1;
        alive[slot] = true;
        ages[slot] = ++created;
        archetypes[slot] = table.Empty;
        foreach (var query in table.Empty.Matching(allQueries))
            query.Enter(slot);
        return new Entity(slot, versions[slot]);
    }

    public Entity Create<A>(A a) { var e = Create(); Add(e, a); return e; }
    public Entity Create<A, B>(A a, B b) { var e = Create(a); Add(e, b); return e; }
    public Entity Create<A, B, C>(A a, B b, C c) { var e = Create(a, b); Add(e, c); return e; }
    public Entity Create<A, B, C, D>(A a, B b, C c, D d) { var e = Create(a, b, c); Add(e, d); return e; }

    /// A new entity with all components of another one; a copied template is an ordinary entity.
    public Entity Copy(Entity source)
    {
        if (!Exists(source))
            return Entity.Null;
        var copy = Create();
        foreach (var id in archetypes[source.Index].Types())
            if (id != ComponentType<Template>.Instance.Id)
            {
                pools[id]!.Copy(source.Index, copy.Index);
                Step(copy.Index, id);
            }
        return copy;
    }

    public void Destroy(Entity entity)
    {
        if (!Exists(entity))
            return;
        var slot = entity.Index;
        var archetype = archetypes[slot];
        foreach (var query in archetype.Matching(allQueries))
            query.Leave(slot);
        for (var word = 0; word < archetype.Bits.Length; word++)
            for (var left = archetype.Bits[word]; left != 0; left &= left - 1)
                pools[(word << 6) + BitOperations.TrailingZeroCount(left)]!.Clear(slot);
        alive[slot] = false;
        free.Push(slot);
    }

    /// Destroys every entity the query finds now.
    public void Destroy(Query query)
    {
        foreach (var entity in query)
            Destroy(entity);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Exists(Entity entity) =>
        (uint)entity.Index < (uint)slots && alive[entity.Index] && versions[entity.Index] == entity.Version;

    // ---- Components

    /// Adds the component, or overwrites the one that is there.
    public void Add<T>(Entity entity, T value)
    {
        if (!Exists(entity))
            return;
        var type = ComponentType<T>.Instance;
        ((Pool<T>)PoolOf(type)).Set(entity.Index, value);
        if (!archetypes[entity.Index].Has(type.Id))
            Step(entity.Index, type.Id);
    }

    public void Add<T>(Entity entity) where T : struct => Add(entity, default(T));

    /// Adds a component of a kind named by a table, with its default value; leaves one that is there alone.
    public void Add(Entity entity, ComponentType type)
    {
        if (!Exists(entity) || archetypes[entity.Index].Has(type.Id))
            return;
        PoolOf(type).SetDefault(entity.Index);
        Step(entity.Index, type.Id);
    }

    public bool Remove<T>(Entity entity) => Remove(entity, ComponentType<T>.Instance);

    public bool Remove(Entity entity, ComponentType type)
    {
        if (!Exists(entity) || !archetypes[entity.Index].Has(type.Id))
            return false;
        pools[type.Id]!.Clear(entity.Index);
        Step(entity.Index, type.Id);
        return true;
    }

    /// Removes the component from every entity the query finds now.
    public void Remove<T>(Query query)
    {
        foreach (var entity in query)
            Remove<T>(entity);
    }

    public bool Has<T>(Entity entity) => Has(entity, ComponentType<T>.Instance);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool Has(Entity entity, ComponentType type) => Exists(entity) && archetypes[entity.Index].Has(type.Id);

    /// The component in place: writing to the reference changes it.
    public ref T Get<T>(Entity entity)
    {
        if (!Has(entity, ComponentType<T>.Instance))
            throw new InvalidOperationException(Exists(entity)
                ? $"{entity} has no {typeof(T).Name}; it has {Describe(entity)}"
                : $"{entity} is gone; {typeof(T).Name} was asked for");
        return ref ((Pool<T>)pools[ComponentType<T>.Instance.Id]!)[entity.Index];
    }

    public bool TryGet<T>(Entity entity, out T value)
    {
        var has = Has<T>(entity);
        value = has ? ((Pool<T>)pools[ComponentType<T>.Instance.Id]!)[entity.Index] : default!;
        return has;
    }

    /// The component, or a fallback when the entity has none.
    public T GetOr<T>(Entity entity, T fallback) => TryGet<T>(entity, out var value) ? value : fallback;

    /// The component of the only entity that has it.
    public ref T Single<T>() => ref Get<T>(Query<T>().Single);

    /// The component's value for tools and tests that do not know its type.
    public object? Inspect(Entity entity, ComponentType type) => Has(entity, type) ? pools[type.Id]!.Boxed(entity.Index) : null;

    /// The kinds of component an entity has, for logs and tools.
    public IEnumerable<ComponentType> TypesOf(Entity entity) => !Exists(entity) ? []
        : archetypes[entity.Index].Types().Select(id => ComponentType.Of(pools[id]!.GetType().GetGenericArguments()[0]));

    public string Describe(Entity entity) => string.Join(", ", TypesOf(entity).Select(t => t.Name));

    // ---- Queries

    /// The same description always gives the same query, so asking again costs a look-up.
    public Query Query(Match match)
    {
        if (queries.TryGetValue(match.Key, out var query))
            return query;
        // Templates only show up where they are asked for.
        var template = ComponentType.Of<Template>();
        var asked = match.RequiredTypes.Contains(template) || match.AnyTypes.Contains(template);
        return queries[match.Key] = asked ? NewQuery(match) : QueryWithoutTemplates(match.None(template));
    }

    Query QueryWithoutTemplates(Match match) =>
        queries.TryGetValue(match.Key, out var query) ? query : queries[match.Key] = NewQuery(match);

    Query NewQuery(Match match)
    {
        var query = new Query(this, match);
        allQueries.Add(query);
        foreach (var type in match.RequiredTypes.Concat(match.AnyTypes).Concat(match.ExcludedTypes).Distinct())
        {
            PoolOf(type);
            queriesByType[type.Id]!.Add(query);
        }
        for (var slot = 0; slot < slots; slot++)
            if (alive[slot] && query.Matches(archetypes[slot]))
                query.Enter(slot);
        return query;
    }

    // These cost no more than an array look-up, so per-frame code may ask again and again.

    public Query Query<A>() => Query<Shape<A, A, A, A>>(static () => Match.All<A>());
    public Query Query<A, B>() => Query<Shape<A, B, B, B>>(static () => Match.All<A, B>());
    public Query Query<A, B, C>() => Query<Shape<A, B, C, C>>(static () => Match.All<A, B, C>());
    public Query Query<A, B, C, D>() => Query<Shape<A, B, C, D>>(static () => Match.All<A, B, C, D>());

    Query Query<TShape>(Func<Match> match)
    {
        var id = ShapeId<TShape>.Value;
        if (id >= queriesByShape.Length)
            Array.Resize(ref queriesByShape, Math.Max(id + 1, queriesByShape.Length * 2));
        return queriesByShape[id] ??= Query(match());
    }

    struct Shape<A, B, C, D>;

    static class ShapeId
    {
        public static int Count;
    }

    static class ShapeId<T>
    {
        public static readonly int Value = Interlocked.Increment(ref ShapeId.Count) - 1;
    }

    // ---- Systems

    /// Systems run in the order in which they are added. All of them are created by <see cref="CreateSystems"/>.
    public T Add<T>(T system) where T : EntitySystem
    {
        systems.Add(system);
        systemsByType.Add(system.GetType(), system);
        system.Join(this);
        return system;
    }

    /// Runs the creation callbacks, in order, of the systems that have not had theirs.
    public void CreateSystems()
    {
        foreach (var system in systems)
            system.RunCreated();
    }

    public T System<T>() where T : EntitySystem => TrySystem<T>()
        ?? throw new InvalidOperationException($"The world \"{Name}\" has no {typeof(T).Name}");

    public T? TrySystem<T>() where T : EntitySystem => systemsByType.GetValueOrDefault(typeof(T)) as T;

    /// One frame: each system that has something to do, its deferred changes after it, the end-of-frame changes last.
    public void Update(float delta)
    {
        Frame++;
        for (var i = 0; i < systems.Count && IsAlive; i++)
            systems[i].Run(delta);
        EndOfFrame.Apply();
    }

    public void Dispose()
    {
        if (!IsAlive)
            return;
        IsAlive = false;
        for (var i = systems.Count - 1; i >= 0; i--)
            systems[i].RunDestroyed();
        for (var slot = 0; slot < slots; slot++)
            if (alive[slot])
                Destroy(new Entity(slot, versions[slot]));
    }

    // ---- Storage

    internal long Age(int slot) => ages[slot];

    internal Entity At(int slot) => new(slot, versions[slot]);

    /// Adds or takes away a component type.
    void Step(int slot, int type)
    {
        var step = archetypes[slot].With(type, queriesByType[type]!, table);
        archetypes[slot] = step.To;
        foreach (var query in step.Left)
            query.Leave(slot);
        foreach (var query in step.Entered)
            query.Enter(slot);
    }

    Pool PoolOf(ComponentType type)
    {
        if (type.Id >= pools.Length)
        {
            Array.Resize(ref pools, Math.Max(type.Id + 1, pools.Length * 2));
            Array.Resize(ref queriesByType, pools.Length);
        }
        queriesByType[type.Id] ??= [];
        return pools[type.Id] ??= type.NewPool();
    }

    void GrowSlots()
    {
        var length = versions.Length * 2;
        Array.Resize(ref versions, length);
        Array.Resize(ref ages, length);
        Array.Resize(ref alive, length);
        Array.Resize(ref archetypes, length);
    }
}
