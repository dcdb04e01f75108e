using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Asks for the targets to be collected when the beam ends, together with the colour bomb. Of what lies under mist, only the mist goes.
public sealed class RainbowCollectSystem : BoardSystem
{
    readonly HashSet<Cell> mistCells = [];
    Query targets = null!, mist = null!, bombs = null!, beams = null!;

    protected override void Created()
    {
        RequireMainLoop();
        targets = Require(Match.All<RainbowMarkComponent, PositionComponent>().None<CollectHandlerComponent>());
        beams = Require<RainbowDelayComponent>();
        mist = Find(Match.All<MistTopEffectComponent, PositionComponent>().None<CollectHandlerComponent>());
        bombs = Find<RainbowNeedUpdateComponent, CollectHandlerComponent>();
    }

    protected override void Update(float delta)
    {
        mistCells.Clear();
        var duration = 0f;
        foreach (var beam in beams)
            duration = World.Get<RainbowDelayComponent>(beam).AnimationDelay;

        foreach (var target in targets)
            if (World.Has<RainbowBlockComponent>(target))
            {
                mistCells.Add(World.Get<PositionComponent>(target).Position);
                World.Remove<RainbowMarkComponent>(target);
            }
            else
                Request(World, target, duration);

        foreach (var cover in mist)
            if (mistCells.Contains(World.Get<PositionComponent>(cover).Position))
            {
                World.Add(cover, new CollectHandlerComponent(duration));
                World.Add<IsCollectedByRainbow>(cover);
            }

        foreach (var bomb in bombs)
        {
            World.Get<CollectHandlerComponent>(bomb).Delta = duration;
            Board.Views[bomb].HideVisual();
            World.Remove<RainbowNeedUpdateComponent>(bomb);
        }
    }

    /// From a mark to a request.
    internal static void Request(World world, Entity target, float delay)
    {
        if (world.Get<RainbowMarkComponent>(target).HasCarpet)
            world.Add<CarpetComponent>(target);
        world.Remove<RainbowMarkComponent>(target);
        // From an earlier beam that it has survived.
        world.Remove<AnimationBlockerComponent>(target);
        world.Remove<ItemRainbowAnimated>(target);
        world.Add(target, new CollectHandlerComponent(delay));
        world.Add<IsCollectedByRainbow>(target);
    }
}
