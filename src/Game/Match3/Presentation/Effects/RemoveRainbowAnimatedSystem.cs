using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What a colour bomb's beam has held until now goes: chains burst here, simple items show their own end.
public sealed class RemoveRainbowAnimatedSystem : BoardSystem
{
    Query chains = null!, items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        var taken = Match.All<IsCollectedByRainbow, ItemRainbowAnimated, CollectQueueComponent, WorldPositionComponent>();
        Require<IsCollectedByRainbow, ItemRainbowAnimated, CollectQueueComponent>();
        chains = Find(taken.And<ChainEffectComponent>());
        items = Find(taken.And<SimpleItemComponent>().And<ItemAnimated>());
    }

    protected override void Update(float delta)
    {
        var chain = ComponentType.Of<ChainEffectComponent>();
        foreach (var item in chains)
        {
            AfterUpdate.Remove<ItemRainbowAnimated>(item);
            var layer = M3AnimationHelper.LayerOf(chain, World.GetOr(item, default(LayerComponent)).Value);
            Board.Views.Effects.RunAnimation(new(new(chain, layer), World.Get<WorldPositionComponent>(item).Value));
            Sounds.DispatchEventByComponent(Board.Kinds, chain);
        }
        foreach (var item in items)
        {
            World.Remove<ItemRainbowAnimated>(item);
            World.Remove<ItemAnimated>(item);
        }
    }
}
