using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Finds cells for planes that have no target yet. Each search serves one sort of goal; they ask one after the other, in the order of
/// SystemOrder.cs, and a plane that gets nothing from one is offered to the next in the same frame. It costs nothing while no plane waits.
///
///     protected override void Created()
///     {
///         base.Created();
///         RequireGoal&lt;FoamItemComponent&gt;();
///     }
///
///     protected override void FindTargets(PlaneTargets targets) { ... targets.Add(cell) ... }    // best first
public abstract class BasePlaneSearchSystem : BoardSystem
{
    /// A query for them can ask for more, such as carpet on board.
    protected static readonly Match FreePlanes = Match.All<FlyPlaneComponent>().None<PlaneTargetComponent, PlaneReactComponent, PlaneDelayComponent>();

    static readonly Match Goal = Match.All<MissionGoalComponent, MissionGoalActive>();

    readonly HashSet<Cell> taken = [];
    PlaneTargets targets = null!;
    Query free = null!, notForPlanes = null!;

    /// At least one.
    protected Query Planes { get; private set; } = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Planes = Require(FreePlanes);
        free = Find(Match.All<FieldPlaceComponent, AccessibleComponent, PositionComponent>().None<FieldBlockComponent, FreezeFieldForBolideComponent>());
        notForPlanes = Find(Match.All<PositionComponent>().Any<PlaneMarkComponent, DonutItemComponent, BombReactionBlockComponent>());
        targets = NewTargets();
    }

    protected PlaneTargets NewTargets() => new(Board.Random);

    /// The search runs only while such a goal is open.
    protected Query RequireGoal<TKind>() => Require(Goal.And<TKind>());

    protected sealed override void Update(float delta)
    {
        taken.Clear();
        foreach (var entity in notForPlanes)
            // A vase under something can be freed.
            if (!World.Has<DonutItemComponent>(entity) || World.Has<FieldItemComponent>(entity))
                taken.Add(World.Get<PositionComponent>(entity).Position);
        targets.Clear();
        FindTargets(targets);
        SetPlaneTargets(Planes, targets);
    }

    protected abstract void FindTargets(PlaneTargets targets);

    // ---- Which cells

    /// In play, not locked, without a vase, and nothing else is on its way there. What another search has given away in
    /// this frame is not marked yet, and can be given once more.
    protected bool IsValid(Cell cell, bool includeEmpty = false)
    {
        var place = Board.Places[cell];
        return free.Contains(place) && !taken.Contains(cell) && (includeEmpty || !Board.Places.IsPlaceEmpty(place));
    }

    /// All of them, in any order.
    protected void GetValidPositions(PlaneTargets positions, bool includeEmpty)
    {
        foreach (var place in free)
            if (World.Get<PositionComponent>(place).Position is var cell && IsValid(cell, includeEmpty))
                positions.AddToGroup(cell);
        positions.AddGroup();
    }

    /// The valid cells on which such items stand, in any order; those under mist last, which has to go first.
    protected void AddItems(PlaneTargets positions, Query items, bool includeEmpty = false)
    {
        AddItems(positions, items, includeEmpty, underMist: false);
        AddItems(positions, items, includeEmpty, underMist: true);
    }

    void AddItems(PlaneTargets positions, Query items, bool includeEmpty, bool underMist)
    {
        foreach (var item in items)
            if (CoverHelper.IsUnderMist(World, item) == underMist && World.Get<PositionComponent>(item).Position is var cell && IsValid(cell, includeEmpty))
                positions.AddToGroup(cell);
        positions.AddGroup();
    }

    // ---- Handing them out

    /// To each plane the next cell, as far as they go.
    protected void SetPlaneTargets(Query planes, PlaneTargets positions)
    {
        var next = 0;
        foreach (var plane in planes)
        {
            if (next == positions.Count)
                return;
            SetPlaneTarget(plane, positions[next++]);
        }
    }

    protected void SetPlaneTarget(Entity plane, Cell cell)
    {
        World.Add(plane, new PlaneTargetComponent(cell));
        World.Create(new PlaneMarkTargetComponent(), new PositionComponent(cell));
        taken.Add(cell);
    }
}
