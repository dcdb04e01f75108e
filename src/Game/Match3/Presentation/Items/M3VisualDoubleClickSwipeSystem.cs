using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A bomb that goes off because it was swapped stays in view until shortly before.
public sealed class M3VisualDoubleClickSwipeSystem : BoardSystem
{
    /// Seconds before the bomb is collected.
    const float Before = 0.9f;

    Query swapped = null!;

    protected override void Created() => swapped = Require<M3VisualDoubleClickSwipe, IItemView, CollectQueueComponent>();

    protected override void Update(float delta)
    {
        foreach (var item in swapped)
            if (World.Get<CollectQueueComponent>(item).BeforeCollect <= Before)
                World.Get<IItemView>(item).HideVisual();
    }
}
