using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Gives every flying rocket its picture. Planes are flights of their own, see BolideVisualFactory.
public sealed class BolideAnimationController : Component, ITrailViews
{
    [Inject] readonly Board board = null!;
    [Inject] readonly Container container = null!;

    readonly Dictionary<int, IPoolAnimation> listRocket = [];
    readonly List<int> toDelete = [];
    Match3AnimationContext context = null!;
    ObjectPool pool = null!;

    protected override void Created()
    {
        context = container.Create<Match3AnimationContext>();
        pool = Object.Need<ObjectPool>();
        board.Views.Trails = this;
    }

    public void RunBolideTrailAnimation(Dictionary<int, BolideInfo> bolides, ComponentType kind)
    {
        foreach (var (key, info) in bolides)
            if (listRocket.TryGetValue(key, out var flying))
                flying.UpdatePosition(info.Position);
            // None may be free: then it is seen a frame later.
            else if (pool.Get(new(kind, 0), info.Position) is { } animation)
            {
                animation.Init(context, info);
                listRocket[key] = animation;
            }

        // Those that have arrived release themselves.
        toDelete.Clear();
        foreach (var key in listRocket.Keys)
            if (!bolides.ContainsKey(key))
                toDelete.Add(key);
        foreach (var key in toDelete)
            listRocket.Remove(key);
    }
}
