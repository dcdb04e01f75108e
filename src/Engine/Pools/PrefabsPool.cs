using System.Numerics;
using System.Runtime.CompilerServices;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Pools;

/// Keeps used instances of templates, switched off, and hands them out again. Every instance is injected like
/// anything else in the scene. Instances live below the parents that their users choose.
public sealed class PrefabsPool : Component
{
    readonly Dictionary<Prefab, Queue<SceneObject>> pools = [];

    /// Which queue an instance goes back to; forgets those that are gone.
    readonly ConditionalWeakTable<SceneObject, Queue<SceneObject>> origins = [];

    /// At the template's own place.
    public SceneObject Alloc(Prefab template, SceneObject? parent = null) => Alloc(template, null, null, parent);

    /// In world space: at the template's own place. Otherwise: at that place as seen from the parent.
    public SceneObject Alloc(Prefab template, SceneObject parent, bool inWorldSpace)
    {
        if (inWorldSpace)
            return Alloc(template, parent);
        var (position, rotation) = template.Place;
        return Alloc(template, parent.WorldPosition + position, parent.WorldRotation + rotation, parent);
    }

    /// At this place in the world; where none is given, the template's own.
    public SceneObject Alloc(Prefab template, Vector3? position, float? rotation, SceneObject? parent)
    {
        var pool = PoolOf(template);
        if (!TryTakeFree(pool, out var instance))
        {
            instance = Stage.PlaceDormant(template.Build(), parent);
            Put(instance);
            Stage.Wake(instance);
            origins.Add(instance, pool);
            return instance;
        }
        instance.SetParent(parent, keepWorldPlace: true);
        Put(instance);
        instance.Active = true;
        return instance;

        void Put(SceneObject o)
        {
            o.WorldPosition = position ?? template.Place.Position;
            o.WorldRotation = rotation ?? template.Place.Rotation;
        }
    }

    /// Gives an instance back, after some seconds of game time if wanted. What this pool did not make is destroyed.
    public void Free(SceneObject instance, float delay = 0)
    {
        if (delay > 0)
            FreeLater(instance, delay);
        else if (!instance.IsAlive)
            return;
        else if (origins.TryGetValue(instance, out var pool))
        {
            instance.Active = false;
            pool.Enqueue(instance);
        }
        else
            instance.Destroy();
    }

    /// By itself: what it has to remember would cost each use something.
    void FreeLater(SceneObject instance, float delay) => After(delay, () => Free(instance));

    public void Free(Component part, float delay = 0) => Free(part.Object, delay);

    /// Makes instances ahead of their use, switched off.
    public void PreloadItems(Prefab template, SceneObject? parent, int count)
    {
        var ready = new SceneObject[count];
        for (var i = 0; i < count; i++)
        {
            ready[i] = Alloc(template, parent);
            ready[i].Active = false;
        }
        var pool = PoolOf(template);
        foreach (var instance in ready)
            pool.Enqueue(instance);
    }

    Queue<SceneObject> PoolOf(Prefab template)
    {
        if (!pools.TryGetValue(template, out var pool))
            pools[template] = pool = [];
        return pool;
    }

    /// Free instances go down with the parent that their last user gave them: those are skipped.
    static bool TryTakeFree(Queue<SceneObject> pool, out SceneObject instance)
    {
        while (pool.TryDequeue(out instance!))
            if (instance.IsAlive)
                return true;
        return false;
    }
}
