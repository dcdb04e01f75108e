using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

public static class PlaneHelper
{
    /// Sends a plane off from a cell. It finds a target by itself, and drops its bomb there.
    /// <param name="bomb">PointBomb, Bomb or a rocket</param>
    /// <param name="hasCarpet">it brings carpet to its target</param>
    /// <param name="isHeard">false for one of several that would hum together</param>
    public static Entity BolideIniter(Board board, Cell start, VisualTags bomb, bool hasCarpet, bool isHeard = true)
    {
        var plane = BombHelper.CreateBolide(board.World, KindOf(bomb), board.Positions.GetCellCenterPosition(start), hasCarpet);
        board.World.Add(plane, new FlyPlaneComponent(start));
        board.World.Add(plane, new PlaneDelayComponent(0));
        board.World.Add(plane, new ItemSource(bomb));
        if (isHeard)
            board.Views.Sounds.Set(plane, M3SoundEvent.BoomerangLoop);
        board.Flights.CreatePlane(plane, start, bomb);
        return plane;
    }

    static ComponentType KindOf(VisualTags bomb) => bomb switch
    {
        VisualTags.PointBomb => ComponentType.Of<PlaneBolideComponent>(),
        VisualTags.Bomb => ComponentType.Of<PlaneBombBolideComponent>(),
        _ => ComponentType.Of<PlaneRocketBolideComponent>(),
    };
}
