using System.Numerics;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Game.Match3;

/// Lends item views to the board, and takes them back when their items are gone.
public sealed class M3VisualPool : Component, IItemViewPool, ILevelViews, IInstaller
{
    [Inject] readonly Board board = null!;

    readonly Dictionary<VisualTags, Queue<M3ViewController>> visualPool = [];
    M3VisualItemFactory factory = null!;

    public void Install(Container container)
    {
        container.Bind(this);
        container.Bind<ILevelViews>(this);
    }

    protected override void Created()
    {
        factory = Object.Need<M3VisualItemFactory>();
        board.Views.Items = this;
    }

    public void Preload(LevelXml level, Action whenReady) => factory.Preload(level, () =>
    {
        if (IsAlive)
            InitPool();
        whenReady();
    });

    /// Makes views ahead, so that neither the first board nor its first cascades have to.
    public void InitPool()
    {
        foreach (var tag in factory.Loaded)
            if (ItemLook.Of(tag) is { } look)
            {
                var queue = QueueOf(look);
                for (var i = 0; i < look.StartSize; i++)
                    if (factory.CreateVisualItem(tag) is { } view)
                        queue.Enqueue(view);
            }
    }

    public IItemView? GetItemFromPool(VisualTags tag, Vector3 position, Entity entity, int layer)
    {
        if (!board.World.IsAlive || ItemLook.Of(tag) is not { } look)
            return null;
        var view = TakeFree(QueueOf(look)) ?? factory.CreateVisualItem(tag);
        if (view is null)
            return null;
        view.Pool = this;
        view.Init(tag, layer, entity, position);
        board.World.Add<IItemView>(entity, view);
        return view;
    }

    public void ReturnItemToPool(M3ViewController? view)
    {
        if (view is not { IsAlive: true })
            return;
        var queue = QueueOf(view.Look);
        view.ResetItem();
        view.Object.Active = false;
        queue.Enqueue(view);
    }

    Queue<M3ViewController> QueueOf(ItemLook look)
    {
        if (visualPool.TryGetValue(look.Tag, out var queue))
            return queue;
        // Kinds of one template share their views.
        foreach (var (tag, other) in visualPool)
            if (ItemLook.Of(tag)!.Template == look.Template)
                return visualPool[look.Tag] = other;
        return visualPool[look.Tag] = [];
    }

    /// The oldest one whose last item is really gone.
    M3ViewController? TakeFree(Queue<M3ViewController> queue)
    {
        for (var left = queue.Count; left > 0; left--)
        {
            var view = queue.Dequeue();
            if (!board.World.Exists(view.FormerEntity))
                return view;
            queue.Enqueue(view);
        }
        return null;
    }
}
