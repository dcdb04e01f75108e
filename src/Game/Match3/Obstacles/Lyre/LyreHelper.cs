using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

static class LyreHelper
{
    /// All that a hit leaves on an item until it is gone.
    static readonly ComponentType[] Marks =
    [
        Of<CollectHandlerComponent>(), Of<ReadyToCollectComponent>(), Of<ItemCounted>(), Of<ItemAnimated>(), Of<CollectedByRocket>(),
        Of<AreaCheckProcessedComponent>(),
    ];

    public static void Release(World world, Entity lyre)
    {
        foreach (var mark in Marks)
            world.Remove(lyre, mark);
    }
}
