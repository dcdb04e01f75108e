using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Vases leave a frame by falling into the next one. They are done here when each of them stands where it will fall out,
/// or queues behind one that does.
public sealed class MultipleVaseGoalSystem : BoardSystem
{
    static readonly ComponentType[] Exits = [ComponentType.Of<EdgePlaceComponent>(), ComponentType.Of<TopEdgePlaceComponent>()];

    readonly HashSet<Cell> standing = [], queued = [];
    Query goals = null!, vases = null!, wheels = null!, transiting = null!, exits = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<MultipleFrameComponent>();
        Require<IdleComponent>();
        Require(Frames.Playing);
        goals = Require(Match.All<GoalAmountComponent, DonutItemComponent>().None<MissionGoalDone>());
        vases = Find<AccessibleComponent, DonutItemComponent, PositionComponent>();
        // One may still throw a vase.
        wheels = Find<AccessibleComponent, WheelPartComponent>();
        transiting = Find<TransitingComponent, DonutItemComponent>();
        exits = Find(Match.All<AccessibleComponent, FieldPlaceComponent, PositionComponent>().Any(Exits));
    }

    protected override void Update(float delta)
    {
        var isDone = transiting.IsEmpty && wheels.IsEmpty && AllVasesAtEdge();
        foreach (var goal in goals)
            // More may have fallen in since.
            if (isDone)
                World.Add<FrameDoneComponent>(goal);
            else
                World.Remove<FrameDoneComponent>(goal);
    }

    bool AllVasesAtEdge()
    {
        standing.Clear();
        queued.Clear();
        foreach (var vase in vases)
            standing.Add(World.Get<PositionComponent>(vase).Position);
        foreach (var exit in exits)
            // Whoever stands in the queue already has been followed to its end.
            for (var cell = World.Get<PositionComponent>(exit).Position; standing.Contains(cell) && queued.Add(cell);)
                if (World.TryGet<MappingMoveComponent>(Board.Places[cell], out var link))
                    cell = link.Source;
        return queued.Count == standing.Count;
    }
}
