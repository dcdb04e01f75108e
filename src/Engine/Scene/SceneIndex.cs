/*
 * Keeps components by exact type, objects by name, and for each type asked for, the lists of the
 * exact types that fit it. Those are the very lists of the first table, so adding and removing
 * there shows in later answers at once. Each list is sorted by Id, which must stay the same while
 * an item is listed, because binary search finds the places.
 */
namespace Cloudlift.Engine.Scene;

/// Finds components by type and objects by name without walking the tree. Oldest first.
sealed class SceneIndex
{
    static readonly List<Component> None = [];

    readonly Dictionary<Type, List<Component>> byType = [];
    readonly Dictionary<Type, List<List<Component>>> byAsked = [];
    readonly Dictionary<string, List<SceneObject>> byName = [];

    public void Add(Component component)
    {
        var type = component.GetType();
        if (!byType.TryGetValue(type, out var list))
        {
            byType[type] = list = [];
            // Answers in byAsked are kept for good, so the first component of a new type has to
            // link its list into those that fit, or later searches would miss it.
            foreach (var (asked, lists) in byAsked)
                if (asked.IsAssignableFrom(type))
                    lists.Add(list);
        }
        Insert(list, component, static c => c.Id);
    }

    public void Remove(Component component) => Remove(byType[component.GetType()], component, static c => c.Id);

    public void Add(SceneObject o)
    {
        if (!byName.TryGetValue(o.Name, out var list))
            byName[o.Name] = list = [];
        Insert(list, o, static c => c.Id);
    }

    /// <summary>
    /// Needs the name the object was added under; under another one the search finds nothing and
    /// the entry stays.
    /// </summary>
    public void Remove(SceneObject o)
    {
        if (byName.TryGetValue(o.Name, out var list))
            Remove(list, o, static c => c.Id);
    }

    public SceneObject? Find(string name, bool includeInactive)
    {
        if (byName.TryGetValue(name, out var list))
            foreach (var o in list)
                if (includeInactive || o.ActiveInTree)
                    return o;
        return null;
    }

    public T? Find<T>(bool includeInactive) where T : class
    {
        Component? oldest = null;
        foreach (var list in ListsFor(typeof(T)))
            foreach (var component in list)
                if ((includeInactive || component.Object.ActiveInTree) && component.IsAlive)
                {
                    if (oldest is null || component.Id < oldest.Id)
                        oldest = component;
                    // The first match is the oldest of its list, so the rest can be skipped; only
                    // the lists' winners are compared.
                    break;
                }
        return oldest as T;
    }

    public List<T> FindAll<T>(bool includeInactive) where T : class
    {
        var found = new List<T>();
        foreach (var list in ListsFor(typeof(T)))
            foreach (var component in list)
                if ((includeInactive || component.Object.ActiveInTree) && component.IsAlive)
                    found.Add((T)(object)component);
        // Each list is in order but their sequence is not: 4, 9 and then 6 becomes 4, 6, 9.
        found.Sort(static (a, b) => ((Component)(object)a).Id.CompareTo(((Component)(object)b).Id));
        return found;
    }

    /// <summary>
    /// Exact type only, without derived ones. This is the live list, or the shared empty one, so
    /// callers must not change it.
    /// </summary>
    public List<Component> All(Type type) => byType.GetValueOrDefault(type, None);

    List<List<Component>> ListsFor(Type asked) => byAsked.TryGetValue(asked, out var known) ? known : byAsked[asked] = FindListsFor(asked);

    /// Apart from the above, which is asked in every frame: a method with a closure makes it before it does anything else.
    List<List<Component>> FindListsFor(Type asked) => [.. byType.Where(t => asked.IsAssignableFrom(t.Key)).Select(t => t.Value)];

    static void Insert<T>(List<T> list, T item, Func<T, long> id)
    {
        // The newest Id goes to the end without a search. Otherwise Ids must be unique: one
        // already listed gives a negative index, and Insert throws.
        if (list.Count == 0 || id(list[^1]) < id(item))
            list.Add(item);
        else
            list.Insert(~Search(list, id(item), id), item);
    }

    static void Remove<T>(List<T> list, T item, Func<T, long> id)
    {
        var at = Search(list, id(item), id);
        if (at >= 0)
            list.RemoveAt(at);
    }

    /// <summary>
    /// Gives the index, or the complement of where the Id belongs: 6 in 2, 5, 9 ends with low at 2
    /// and returns -3.
    /// </summary>
    static int Search<T>(List<T> list, long wanted, Func<T, long> id)
    {
        int low = 0, high = list.Count - 1;
        while (low <= high)
        {
            var middle = (low + high) >> 1;
            var found = id(list[middle]);
            if (found == wanted)
                return middle;
            if (found < wanted)
                low = middle + 1;
            else
                high = middle - 1;
        }
        return ~low;
    }
}
