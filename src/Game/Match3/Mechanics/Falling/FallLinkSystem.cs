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

    /// Straight or Diagonal when the way from one cell to another is free, else None.
    protected DirectionType FreeWay(Entity source, Cell from, Cell to)
    {
        if (from == to)
            return DirectionType.None;
        var (step, fall) = (to - from, World.Get<GravityComponent>(source).Direction);
        // Nothing falls into an exit but what comes through its entrance.
        if (World.Has<TelePortOutComponent>(Board.Places[to])
            && !(World.Has<TelePortInComponent>(source) && World.Get<MappingBaseComponent>(source).Down == to))
            return DirectionType.None;
        if (step.X == 0 || step.Y == 0)
            return walls.WallBlocksLine(from, step) ? DirectionType.None : DirectionType.Straight;
        var isNeighbour = Cell.Distance(from, to) == 2; // else it leads through a teleport
        return isNeighbour && (walls.WallBlockDiagonal(from, to, fall) || FallsAgainst(to, fall)) ? DirectionType.None : DirectionType.Diagonal;
    }

    /// Things pass those that fall the other way.
    bool FallsAgainst(Cell cell, Cell fall) => World.TryGet<GravityComponent>(Board.Places[cell], out var gravity) && gravity.Direction == -fall;

    protected DirectionType LinkOf(Entity place) => World.TryGet<MappingMoveComponent>(place, out var link) ? link.Type : DirectionType.None;
}
