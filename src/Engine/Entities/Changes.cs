/*
 * Records component additions, removals and entity destructions as plain data and replays them on
 * one world when Apply is called. A record carries indexes instead of payloads: typed values wait
 * in one list per component type, and component kinds in a shared list. Apply empties these lists
 * after the replay, so indexes start from zero again and the instance can be reused.
 */
namespace Cloudlift.Engine.Entities;

/// Changes written down now and applied later, in the order in which they were written.
public sealed class Changes
{
    enum Kind { Add, AddKind, Remove, Destroy }

    /// <summary>
    /// Type depends on Kind: for Add it is the component id, an index into values; for AddKind and
    /// Remove it is a position in types. Value is read only for Add.
    /// </summary>
    readonly record struct Change(Kind Kind, Entity Entity, int Type, int Value);

    readonly World world;
    readonly List<Change> changes = [];
    readonly List<ComponentType> types = [];
    Values?[] values = new Values[64];

    internal Changes(World world) => this.world = world;

    public bool IsEmpty => changes.Count == 0;

    /// An entity that exists at once, but shows up in queries only with the components it gets when these changes apply.
    public Entity Create() => world.Create();

    public void Add<T>(Entity entity, T value)
    {
        var id = ComponentType<T>.Instance.Id;
        // Ids can skip ahead: with 64 places, id 64 grows the array to 128, while id 200 grows it
        // to 201.
        if (id >= values.Length)
            Array.Resize(ref values, Math.Max(id + 1, values.Length * 2));
        // The cast holds because a component id belongs to one T, so this place is only ever
        // filled with a Values of that T.
        var list = (Values<T>)(values[id] ??= new Values<T>());
        changes.Add(new Change(Kind.Add, entity, id, list.Put(value)));
    }

    public void Add<T>(Entity entity) where T : struct => Add(entity, default(T));

    public void Add(Entity entity, ComponentType type) => changes.Add(new Change(Kind.AddKind, entity, Put(type), 0));

    public void Remove<T>(Entity entity) => Remove(entity, ComponentType<T>.Instance);
    public void Remove(Entity entity, ComponentType type) => changes.Add(new Change(Kind.Remove, entity, Put(type), 0));

    public void Destroy(Entity entity) => changes.Add(new Change(Kind.Destroy, entity, 0, 0));

    public void Apply()
    {
        if (changes.Count == 0)
            return;
        // Applying never writes here: changes are data, not code.
        foreach (var change in changes)
            switch (change.Kind)
            {
                case Kind.Add: values[change.Type]!.Apply(world, change.Entity, change.Value); break;
                case Kind.AddKind: world.Add(change.Entity, types[change.Type]); break;
                case Kind.Remove: world.Remove(change.Entity, types[change.Type]); break;
                case Kind.Destroy: world.Destroy(change.Entity); break;
            }
        // Clearing waits until the replay is over, because several records may point into the same
        // list. Clearing a list twice does no harm.
        foreach (var change in changes)
            if (change.Kind == Kind.Add)
                values[change.Type]!.Clear();
        changes.Clear();
        types.Clear();
    }

    int Put(ComponentType type)
    {
        types.Add(type);
        return types.Count - 1;
    }

    abstract class Values
    {
        public abstract void Apply(World world, Entity entity, int at);
        public abstract void Clear();
    }

    sealed class Values<T> : Values
    {
        readonly List<T> items = [];

        public int Put(T value)
        {
            items.Add(value);
            return items.Count - 1;
        }

        public override void Apply(World world, Entity entity, int at) => world.Add(entity, items[at]);
        public override void Clear() => items.Clear();
    }
}
