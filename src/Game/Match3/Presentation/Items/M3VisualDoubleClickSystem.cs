using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A tapped bomb is gone from view as soon as it is queued for collection: its explosion is seen instead.
public sealed class M3VisualDoubleClickSystem : BoardSystem
{
    Query tapped = null!;

    protected override void Created() =>
        tapped = Require<M3VisualDoubleClick, ItemDoubleClickableComponent, IItemView, CollectQueueComponent>();

    protected override void Update(float delta)
    {
        foreach (var item in tapped)
            World.Get<IItemView>(item).HideVisual();
    }
}
