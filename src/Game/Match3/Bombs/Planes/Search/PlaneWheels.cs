using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Wheels as targets: one cell of each is enough.
sealed class PlaneWheels(World world)
{
    static readonly Match Free = Match.All<FieldItemComponent, PositionComponent, AccessibleComponent>()
        .None<CollectHandlerComponent, ItemMovingComponent, SwipeToComponent, ItemBlockMoveComponent>();

    readonly Query cores = world.Query(Free.And<WheelCoreComponent>()), parts = world.Query(Free.And<WheelPartComponent>());
    readonly HashSet<Entity> open = [];

    /// <param name="within">only cells among these</param>
    public void GetWheelPositions(PlaneTargets positions, PlaneTargets? within = null)
    {
        open.Clear();
        foreach (var core in cores)
        {
            open.Add(core);
            // Held for the rest of the frame: no other search looks at it again.
            world.Add<ItemBlockMoveComponent>(core);
        }
        foreach (var part in parts)
            if (world.Get<PositionComponent>(part).Position is var cell && (within == null || within.Contains(cell))
                && open.Remove(world.Get<LargeItemPartComponent>(part).Item))
                positions.AddToGroup(cell);
        positions.AddGroup();
    }
}
