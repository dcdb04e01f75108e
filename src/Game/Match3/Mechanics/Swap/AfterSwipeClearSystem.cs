using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Ends the frame in which others can see that an item has arrived by a swap.
public sealed class AfterSwipeClearSystem : BoardSystem
{
    Query arrived = null!;

    protected override void Created()
    {
        Require<ItemAfterSwipeComponent>();
        arrived = Find(Match.All<ItemAfterSwipeComponent>().None<SwipeToComponent>());
    }

    protected override void Update(float delta) => World.Remove<ItemAfterSwipeComponent>(arrived);
}
