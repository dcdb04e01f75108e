/*
 * Moves items from occupied teleport entrances to empty exits in two steps. Update first pairs
 * entrance and exit places by TeleportId and keeps the open pairs in availableTeleports, then
 * looks for a movable item on each of those entrance cells. Teleport changes the item's cell and
 * the state of both places at once, and leaves it marked as teleporting until
 * TeleportingItemSystem has grown it to full size.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes what rests on the entrance of a teleport to its exit, as soon as that is free.
public sealed class TeleportSystem : BoardSystem
{
    /// <summary>
    /// Entrance cell to exit place, rebuilt in each update so that no pair outlives the state it
    /// was checked against.
    /// </summary>
    readonly Dictionary<Cell, Entity> availableTeleports = [];
    Query entrances = null!, exits = null!, items = null!;
    WallInfoSystem walls = null!;

    protected override void Created()
    {
        RequireMainLoop();
        entrances = Require<FieldPlaceComponent, PositionComponent, TelePortInComponent>();
        exits = Require(Match.All<FieldPlaceComponent, PositionComponent, TelePortOutComponent, GravityComponent>()
            .And<FieldPlaceEmptyComponent>().None<FieldBlockComponent>());
        items = Find(Match.All<PositionComponent, FieldItemComponent, ItemMovableComponent, WorldPositionComponent>()
            .None<CollectHandlerComponent, SwipeToComponent, ItemMovingComponent, ItemTeleporting>().None<ItemBlockMoveComponent>());
        walls = World.System<WallInfoSystem>();
    }

    protected override void Update(float delta)
    {
        availableTeleports.Clear();
        foreach (var exit in exits)
            foreach (var entrance in entrances)
                if (World.Get<TelePortInComponent>(entrance).TeleportId == World.Get<TelePortOutComponent>(exit).TeleportId
                    && !Board.Places.IsPlaceEmpty(entrance) && DropDownSystem.LastToLeave(World, exit).IsNull && IsOpen(entrance, exit))
                    availableTeleports[World.Get<PositionComponent>(entrance).Position] = exit;

        // Remove takes the pair out as it is found, so an exit is not given to a second item on
        // the same entrance cell.
        if (availableTeleports.Count > 0)
            foreach (var item in items)
                if (availableTeleports.Remove(World.Get<PositionComponent>(item).Position, out var exit))
                    Teleport(item, exit);
    }

    /// Walls close both ends, where something would fall in or out. The exit's gravity counts for the two of them.
    /// A teleport that leads back to its own entrance stays closed.
    bool IsOpen(Entity entrance, Entity exit)
    {
        // With a fall of one cell down, the first wall test runs from the cell above the exit into
        // the exit, and the second from the entrance to the cell below it.
        var fall = World.Get<GravityComponent>(exit).Direction;
        return World.Get<MappingBaseComponent>(entrance).Down == World.Get<PositionComponent>(exit).Position
            && !walls.WallBlocksLine(World.Get<PositionComponent>(exit).Position - fall, fall)
            && !walls.WallBlocksLine(World.Get<PositionComponent>(entrance).Position, fall);
    }

    void Teleport(Entity item, Entity exit)
    {
        // This is a reference into the item's component, so assigning to it below moves the item.
        // The entrance must be marked empty before that, while the old cell can still be read.
        ref var cell = ref World.Get<PositionComponent>(item);
        Board.Places.UpdatePlaceInfo(cell.Position, isEmpty: true);
        Board.Places.UpdatePlaceInfo(exit, isEmpty: false);
        cell = World.Get<PositionComponent>(exit);

        // Both marks take the item out of the items query, so it cannot teleport again before they
        // are removed.
        World.Add<ItemTeleporting>(item);
        World.Add<ItemMovingComponent>(item);
        var place = Board.Positions.GetCellCenterPosition(cell.Position, 0);
        World.Add(item, new WorldPositionComponent(place));
        Board.Views[item].FixPosition(place);
        Board.Views[item].OnSpawn();
    }
}
