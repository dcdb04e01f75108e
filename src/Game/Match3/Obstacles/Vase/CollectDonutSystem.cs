/*
 * Compares the tile under each vase at rest with the exits on every update. Where the exit's
 * gravity leads out past no wall, the vase gets a collect request and its sound is played. The
 * request also takes the vase out of the query, so it is not asked for twice.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A vase that has reached a collector leaves the board there, unless a wall closes the way out.
public sealed class CollectDonutSystem : BoardSystem
{
    static readonly CollectHandlerComponent Leave = new(0.15f);

    Query vases = null!, exits = null!;
    WallInfoSystem walls = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require(Match.All<DonutItemComponent, FieldItemComponent>().None<ItemSimpleMovingComponent>());
        exits = Require<DonutTargetComponent, PositionComponent, GravityComponent>();
        // A vase that is being swapped or moved is left out, so passing over an exit does not
        // collect it.
        vases = Find(Match.All<DonutItemComponent, FieldItemComponent, WorldPositionComponent>()
            .None<CollectHandlerComponent, SwipeToComponent, ItemSimpleMovingComponent>());
        walls = World.System<WallInfoSystem>();
    }

    protected override void Update(float delta)
    {
        foreach (var vase in vases)
            if (IsAtExit(Board.Positions.GetTile(World.Get<WorldPositionComponent>(vase).Value)))
            {
                World.Add(vase, Leave);
                Sounds.DispatchEventByComponent(Board.Kinds, ComponentType.Of<DonutItemComponent>());
            }
    }

    bool IsAtExit(Cell cell)
    {
        // One open exit on the cell is enough, even if another one there is walled off.
        foreach (var exit in exits)
            if (World.Get<PositionComponent>(exit).Position == cell && !walls.WallBlocksLine(cell, World.Get<GravityComponent>(exit).Direction))
                return true;
        return false;
    }
}
