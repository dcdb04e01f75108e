/*
 * Watches the reports of running swaps and gives a collect handler to each bomb named in them,
 * whether it is the main or the secondary item. That handler is also among the marks by which
 * SwipeSystem ends a swap at its target.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A swapped bomb goes off as soon as it has arrived. The colour bomb and combos have rules of their own.
public sealed class AutocollectOnSwipeSystem : BoardSystem
{
    Query bombs = null!, callbacks = null!;

    protected override void Created()
    {
        RequireMainLoop();
        bombs = Require(Match.All<SwipeToComponent, ItemDoubleClickableComponent>()
            .None<CollectHandlerComponent, RainbowMarkBombComponent, RainbowBombComponent, ComboComponent>());
        callbacks = Require<M3VisualCallbackComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var entity in callbacks)
        {
            var callback = World.Get<M3VisualCallbackComponent>(entity);
            SetOff(callback.Main);
            SetOff(callback.Secondary);
        }
    }

    void SetOff(Entity item)
    {
        // The query sorts out plain items and bombs whose swap is over. A bomb set off here drops
        // out through its new handler, so later reports of the same swap leave it alone.
        if (!bombs.Contains(item))
            return;
        World.Add<M3VisualDoubleClickSwipe>(item);
        World.Add(item, new ABPlayerUsedComponent(World.Get<BombTypeComponent>(item).Kind));
        World.Add(item, new CollectHandlerComponent(Setting(M3Setting.AutocollectOnSwipe)));
    }
}
