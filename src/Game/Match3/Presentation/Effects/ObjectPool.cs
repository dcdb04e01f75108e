using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Effect animations of the board, ready for use. A burst of effects never stalls a frame:
/// missing ones are made a few a frame, and who asked for them asks again.
public sealed class ObjectPool : Component, IUpdated
{
    readonly Dictionary<AnimationId, Shelf> pool = [];
    readonly Queue<AnimationId> waitingQueue = [];

    /// Each builds an object with an <see cref="IPoolAnimation"/>; of two with one id the later counts.
    public required IReadOnlyList<Prefab> AnimationPrefabs { get; init; }

    public IReadOnlyList<KeyValuePair<AnimationId, PoolInitParams>> StartParams { get; init; } = [];

    /// Whether the running level holds anything of this kind.
    public Func<ComponentType, bool> OccursInLevel { get; init; } = static _ => true;

    /// Most animations made in a frame.
    public int PerUpdateLimit { get; init; } = 10;

    /// How many are kept of an effect without start parameters.
    public int DefaultLength { get; init; } = 5;

    public bool HasAnimation(AnimationId id) => pool.ContainsKey(id);

    /// A free one, placed; or none, and then one more is on its way. Only for effects the pool has.
    public IPoolAnimation? Get(AnimationId id, Vector3 position)
    {
        foreach (var animation in pool[id].Animations)
            if (animation.IsAvailable)
            {
                animation.Init(position);
                return animation;
            }
        EnqueueObjectCreation(id);
        return null;
    }

    /// Takes an animation back after it has played. Once more of a kind were made than are kept, they are given up one by one.
    public void Release(IPoolAnimation animation)
    {
        var shelf = pool[animation.Id];
        if (shelf.Made <= shelf.Capacity)
            animation.Release();
        else
        {
            animation.Destroy();
            shelf.Animations.Remove(animation);
        }
    }

    public void EnqueueObjectCreation(AnimationId id) => waitingQueue.Enqueue(id);

    protected override void Created()
    {
        foreach (var template in AnimationPrefabs)
            if (template.Build().Get<IPoolAnimation>() is { } animation)
                pool[animation.Id] = new Shelf(template) { Capacity = DefaultLength };
        foreach (var (id, start) in StartParams)
            if (pool.TryGetValue(id, out var shelf))
                shelf.Capacity = start.MaxCount;
    }

    protected override void Started()
    {
        foreach (var (id, start) in StartParams)
            if (HasAnimation(id) && (start.Mandatory || OccursInLevel(id.AnimationType)))
                for (var i = 0; i < start.StartCount; i++)
                    Make(id);
    }

    public void Update()
    {
        for (var made = 0; made < PerUpdateLimit && waitingQueue.TryPeek(out var id); made++)
        {
            Make(id);
            waitingQueue.Dequeue();
        }
    }

    void Make(AnimationId id)
    {
        var shelf = pool[id];
        var animation = Stage.Place(shelf.Prefab.Build(), Object).Need<IPoolAnimation>();
        shelf.Animations.Add(animation);
        shelf.Made++;
        animation.Release();
    }

    sealed class Shelf(Prefab template)
    {
        public readonly Prefab Prefab = template;
        public readonly List<IPoolAnimation> Animations = [];
        public required int Capacity;

        /// Those given up meanwhile included.
        public int Made;
    }
}
