/*
 * Puts a CollectHandlerComponent with a configured delay on items that collect themselves;
 * CollectionSystem counts the delay down and does the rest.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Pearls leave by themselves once nothing lies on them.
public sealed class AutoCollectSystem : BoardSystem
{
    const float UsualDelay = 0.01f;

    float delay;
    Query free = null!;

    protected override void Created()
    {
        RequireMainLoop();
        // Leaving out CollectHandlerComponent makes the request a single one: an item that has it
        // drops out, so its delay isn't started anew.
        free = Require(Match.All<AutoCollectComponent, FieldItemComponent>().None<CollectHandlerComponent, EffectItemComponent, DelayedDamageBlockComponent>());
    }

    protected internal override void ReadSettings() => delay = Setting(M3Setting.AutoCollectEffectDelay, UsualDelay);

    protected override void Update(float delta)
    {
        foreach (var item in free)
            World.Add(item, new CollectHandlerComponent(delay));
    }
}
