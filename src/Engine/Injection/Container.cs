using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Injection;

/// Who answers for which interface, in the process, a scene or a part of one.
/// What a container doesn't know, the one above it is asked. Bindings may change while the game runs;
/// objects injected before keep what they got until they are injected again.
public sealed class Container(Container? parent = null)
{
    readonly Dictionary<(Type, string?), Binding> bindings = [];

    public Container? Parent => parent;

    /// Replaces what was bound before.
    public void Bind<T>(T instance, string? name = null) where T : class => bindings[(typeof(T), name)] = new(instance, null);

    /// Made by the factory when first asked for, then kept.
    public void Bind<T>(Func<Container, T> factory, string? name = null) where T : class => bindings[(typeof(T), name)] = new(null, factory);

    /// Under its own type and all of its interfaces.
    public void BindAll(object instance, string? name = null)
    {
        bindings[(instance.GetType(), name)] = new(instance, null);
        foreach (var type in instance.GetType().GetInterfaces())
            if (type.Namespace?.StartsWith("System", StringComparison.Ordinal) != true && !typeof(ICallback).IsAssignableFrom(type))
                bindings[(type, name)] = new(instance, null);
    }

    /// A component that may be absent from a scene: then its users get nothing.
    public void BindIfFound<T>(T? instance, string? name = null) where T : class
    {
        if (instance is not null)
            Bind(instance, name);
    }

    public bool Unbind<T>(string? name = null) => bindings.Remove((typeof(T), name));

    public T Get<T>(string? name = null) where T : class => Find<T>(name)
        ?? throw new InvalidOperationException($"Nothing is bound to {typeof(T).Name}{(name is null ? "" : $" \"{name}\"")}");

    public T? Find<T>(string? name = null) where T : class => (T?)Find(typeof(T), name);

    public object? Find(Type type, string? name = null)
    {
        if (type == typeof(Container))
            return this;
        for (var container = this; container is not null; container = container.Parent)
            if (container.bindings.TryGetValue((type, name), out var binding))
                return binding.Instance ??= binding.Make!(container);
        return null;
    }

    /// Fills the marked members of an object, then calls its marked method. Safe to repeat.
    public T Inject<T>(T target) where T : class
    {
        try { InjectionPlan.Of(target.GetType()).Fill(target, this); }
        catch (Exception failure) { Log.Exception($"[Inject] {target}", failure); }
        return target;
    }

    /// A new object with its members filled.
    public T Create<T>() where T : class, new() => Inject(new T());

    sealed class Binding(object? instance, Func<Container, object>? make)
    {
        public object? Instance = instance;
        public readonly Func<Container, object>? Make = make;
    }
}

/// For interfaces through which an object is called, and never asked for: BindAll passes over them.
public interface ICallback;
