using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Asks for the targets to be collected when the beam ends, together with the colour bomb. What is covered stays.
public sealed class RainbowCollectSystem : BoardSystem
{
    Query targets = null!, bombs = null!, beams = null!;

    protected override void Created()
    {
        RequireMainLoop();
        targets = Require(Match.All<RainbowMarkComponent, PositionComponent>().None<CollectHandlerComponent>());
        beams = Require<RainbowDelayComponent>();
        bombs = Find<RainbowNeedUpdateComponent, CollectHandlerComponent>();
    }

    protected override void Update(float delta)
    {
        var duration = DurationOf(World, beams);
        foreach (var target in targets)
            if (World.Has<RainbowBlockComponent>(target))
                World.Remove<RainbowMarkComponent>(target);
            else
                Request(World, target, duration);
        foreach (var bomb in bombs)
        {
            World.Get<CollectHandlerComponent>(bomb).Delta = duration;
            Board.Views[bomb].HideVisual();
            World.Remove<RainbowNeedUpdateComponent>(bomb);
        }
    }

    /// Of several beams, the last one decides.
    internal static float DurationOf(World world, Query beams)
    {
        var duration = 0f;
        foreach (var beam in beams)
            duration = world.Get<RainbowDelayComponent>(beam).AnimationDelay;
        return duration;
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
