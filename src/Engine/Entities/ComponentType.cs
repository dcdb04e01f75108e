using System.Collections.Concurrent;
using System.Reflection;

namespace Cloudlift.Engine.Entities;

/// A kind of component as a value, for tables that name kinds. Any type can be a component:
/// an empty struct is a tag, a struct is a value, a class or an interface holds a plain object.
public abstract class ComponentType
{
    static readonly ConcurrentDictionary<Type, ComponentType> ByType = new();
    static int count;

    private protected ComponentType(Type type)
    {
        Type = type;
        Id = Interlocked.Increment(ref count) - 1;
    }

    public int Id { get; }
    public Type Type { get; }
    public string Name => Type.Name;

    public static ComponentType Of<T>() => ComponentType<T>.Instance;

    public static ComponentType Of(Type type) => ByType.GetOrAdd(type, static t =>
        (ComponentType)typeof(ComponentType<>).MakeGenericType(t)
            .GetField(nameof(ComponentType<int>.Instance), BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.Public)!
            .GetValue(null)!);

    public override string ToString() => Name;

    internal abstract Pool NewPool();
}

sealed class ComponentType<T> : ComponentType
{
    public static readonly ComponentType<T> Instance = new();

    ComponentType() : base(typeof(T)) { }

    internal override Pool NewPool() => new Pool<T>();
}
