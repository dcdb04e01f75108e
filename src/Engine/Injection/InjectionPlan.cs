using System.Collections.Concurrent;
using System.Reflection;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Engine.Injection;

/// The marked members of one class, looked up once.
sealed class InjectionPlan
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, InjectionPlan> Plans = new();

    readonly List<Slot> slots = [];
    readonly List<(MethodInfo Method, InjectAttribute Mark)> methods = [];

    public static InjectionPlan Of(Type type) => Plans.GetOrAdd(type, static t => new InjectionPlan(t));

    InjectionPlan(Type type)
    {
        // Base classes first, so that a derived method finds everything ready.
        var line = new Stack<Type>();
        for (var t = type; t is not null && t != typeof(object); t = t.BaseType)
            line.Push(t);
        foreach (var level in line)
        {
            foreach (var field in level.GetFields(Declared))
                if (field.GetCustomAttribute<InjectAttribute>() is { } mark)
                    slots.Add(new Slot(field.FieldType, field.Name, mark, field.SetValue));
            foreach (var property in level.GetProperties(Declared))
                if (property.GetCustomAttribute<InjectAttribute>() is { } mark)
                    slots.Add(new Slot(property.PropertyType, property.Name, mark, property.SetValue));
            foreach (var method in level.GetMethods(Declared))
                if (method.GetCustomAttribute<InjectAttribute>() is { } mark && !methods.Any(m => m.Method.GetBaseDefinition() == method.GetBaseDefinition()))
                    methods.Add((method, mark));
        }
    }

    public void Fill(object target, Container container)
    {
        foreach (var slot in slots)
            slot.Set(target, Find(container, slot.Type, slot.Name, slot.Mark, target));
        foreach (var (method, mark) in methods)
        {
            var arguments = method.GetParameters()
                .Select(p => Find(container, p.ParameterType, p.Name!,
                    p.HasDefaultValue ? new InjectAttribute { Optional = true, Name = mark.Name } : mark, target))
                .ToArray();
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        }
    }

    static object? Find(Container container, Type type, string member, InjectAttribute mark, object target)
    {
        var found = container.Find(type, mark.Name);
        if (found is null && !mark.Optional)
            Log.Warning($"[Inject] {target}: nothing is bound to {type.Name}{(mark.Name is null ? "" : $" \"{mark.Name}\"")} for {member}");
        return found;
    }

    readonly record struct Slot(Type Type, string Name, InjectAttribute Mark, Action<object, object?> Set);
}
