using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Marks the places that nothing falls into or out of: those that are locked, and those under items that don't move.
public sealed class BlockMappingSystem : BoardSystem
{
    readonly HashSet<Cell> positionsToBlock = [];
    Query idle = null!, places = null!, locked = null!, immovable = null!;
    (int Locked, int Immovable) seen = (-1, -1);

    protected override void Created()
    {
        RequireMainLoop();
        idle = Find<IdleComponent>();
        places = Find<FieldPlaceComponent, PositionComponent>();
        locked = Find<FieldPlaceComponent, FieldBlockComponent>();
        immovable = Find(Match.All<FieldItemComponent, PositionComponent>().None<ItemMovableComponent, PointBombComponent, PlaneMarkComponent>());
    }

    protected override void Update(float delta)
    {
        // What doesn't move stands where it stood: only its coming and going counts.
        var now = (locked.Version, immovable.Version);
        if (seen == now || !idle.IsEmpty)
            return;
        seen = now;

        FindCells(immovable, positionsToBlock);
        foreach (var place in places)
            if (World.Has<FieldBlockComponent>(place) || positionsToBlock.Contains(World.Get<PositionComponent>(place).Position))
                World.Add<MappingBlockerComponent>(place);
            else
                World.Remove<MappingBlockerComponent>(place);
    }
}
