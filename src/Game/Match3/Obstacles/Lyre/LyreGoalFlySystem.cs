using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// A lyre that has been hit counts, and stays. The goal took notice of it when its request was due; here, before it would
/// leave the board, the request is taken off, and the lyre can be hit again.
public sealed class LyreGoalFlySystem : BoardSystem
{
    /// All that a hit leaves on an item until it is gone.
    static readonly ComponentType[] Marks =
    [
        Of<CollectHandlerComponent>(), Of<ReadyToCollectComponent>(), Of<ItemCounted>(), Of<ItemAnimated>(), Of<CollectedByRocket>(),
        Of<AreaCheckProcessedComponent>(),
    ];

    Query hit = null!;

    protected override void Created()
    {
        RequireMainLoop();
        hit = Require<LyreItemComponent, FieldItemComponent, ReadyToCollectComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var lyre in hit)
        {
            Board.Views[lyre].OnShake();
            foreach (var mark in Marks)
                World.Remove(lyre, mark);
        }
    }
}
