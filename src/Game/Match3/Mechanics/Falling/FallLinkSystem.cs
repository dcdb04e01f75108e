using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What the two steps share that decide, in every frame with an empty place, where its next item comes from.
public abstract class FallLinkSystem : BoardSystem
{
    WallInfoSystem walls = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require(Match.All<FieldPlaceComponent, PositionComponent, FieldPlaceEmptyComponent>().None<MappingBlockerComponent>());
        walls = World.System<WallInfoSystem>();
    }

    /// An item stands on the place, or is on its way to it. Emitters hold nothing.
    protected bool HoldsItem(Entity place) => World.Has<FieldPlaceComponent>(place) && !World.Has<FieldPlaceEmptyComponent>(place);

    protected bool IsBlocked(Entity place) => World.Has<MappingBlockerComponent>(place);

    /// Straight or Diagonal when the way from one cell to another is free of walls, else None.
    protected DirectionType FreeWay(Entity source, Cell from, Cell to)
    {
        var step = to - from;
        if (step.X == 0 || step.Y == 0)
            return walls.WallBlocksLine(from, step) ? DirectionType.None : DirectionType.Straight;
        return walls.WallBlockDiagonal(from, to, World.Get<GravityComponent>(source).Direction) ? DirectionType.None : DirectionType.Diagonal;
    }

    protected DirectionType LinkOf(Entity place) => World.TryGet<MappingMoveComponent>(place, out var link) ? link.Type : DirectionType.None;
}
