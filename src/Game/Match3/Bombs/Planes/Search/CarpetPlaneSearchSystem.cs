using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// While carpet is wanted: planes with carpet take it to where there is none, far from their start if they can.
/// The others open the obstacles under which it could go on.
public sealed class CarpetPlaneSearchSystem : BasePlaneSearchSystem
{
    /// Squared, in cells: the plane's own explosion has spread carpet nearby.
    const int Far = 26;

    Query carpetPlanes = null!, plainPlanes = null!;
    Query colours = null!, blockers = null!, bombs = null!, empty = null!;
    PlaneTargets withoutCarpet = null!, near = null!, forPlane = null!, others = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<CarpetComponent>();
        carpetPlanes = Find(FreePlanes.And<CarpetComponent>());
        plainPlanes = Find(FreePlanes.And<PlaneBolideComponent>().None<CarpetComponent>());
        var items = Match.All<PositionComponent, AccessibleComponent>().None<CollectHandlerComponent>();
        colours = Find(items.Any([.. FieldItemTypeHelper.ConstColours]).None<LowLevelItemComponent, BombTypeComponent>());
        blockers = Find(items.Any<LowLevelItemComponent, ObstacleItemComponent>().None<WallHorizontalComponent, WallVerticalComponent>());
        bombs = Find(items.And<BombTypeComponent>().None<LowLevelItemComponent>());
        empty = Find(items.And<FieldPlaceEmptyComponent>());
        (withoutCarpet, near, forPlane, others) = (NewTargets(), NewTargets(), NewTargets(), NewTargets());
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        // The two sorts of plane want different cells, so they are not left to the common list.
        if (!carpetPlanes.IsEmpty)
            ProcessPlanesWithCarpets();
        if (!plainPlanes.IsEmpty)
            ProcessPlanesWithoutCarpets();
    }

    void ProcessPlanesWithCarpets()
    {
        others.Clear();
        Add(others, blockers, hasCarpet: false);
        Add(others, bombs, hasCarpet: false);
        Add(others, empty, hasCarpet: false);
        withoutCarpet.Clear();
        Add(withoutCarpet, colours, hasCarpet: false);
        foreach (var plane in carpetPlanes)
        {
            var start = World.Get<FlyPlaneComponent>(plane).StartPosition;
            near.Clear();
            forPlane.Clear();
            foreach (var cell in withoutCarpet)
                (GetSqrDistanceCells(cell, start) < Far ? near : forPlane).Add(cell);
            forPlane.Add(near);
            forPlane.Add(others);
            SetFirstFree(plane, forPlane);
        }
    }

    void ProcessPlanesWithoutCarpets()
    {
        forPlane.Clear();
        Add(forPlane, blockers, hasCarpet: true);
        Add(forPlane, bombs, hasCarpet: true);
        Add(forPlane, blockers, hasCarpet: false);
        foreach (var plane in plainPlanes)
            SetFirstFree(plane, forPlane);
    }

    /// The cells that planes of this pass have taken are passed over.
    void SetFirstFree(Entity plane, PlaneTargets positions)
    {
        foreach (var cell in positions)
            if (IsValid(cell, includeEmpty: true))
            {
                SetPlaneTarget(plane, cell);
                return;
            }
    }

    void Add(PlaneTargets positions, Query items, bool hasCarpet)
    {
        foreach (var item in items)
            if (World.Get<PositionComponent>(item).Position is var cell && Board.Places.HasCarpet(cell) == hasCarpet && IsValid(cell, includeEmpty: true))
                positions.AddToGroup(cell);
        positions.AddGroup();
    }

    static int GetSqrDistanceCells(Cell a, Cell b) => (a.X - b.X) * (a.X - b.X) + (a.Y - b.Y) * (a.Y - b.Y);
}
