using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Flower beds, while flowers are wanted; those under mist last.
public sealed class PlaneFlowerBedMarkSystem : BasePlaneSearchSystem
{
    Query beds = null!, covers = null!;
    PlaneTargets covered = null!;

    protected override void Created()
    {
        base.Created();
        RequireGoal<FlowerChipItemComponent>();
        beds = Find(Match.All<MultiplyDamagePlaneTargetComponent, PositionComponent, AccessibleComponent>()
            .None<CollectHandlerComponent, NeedItemChangeComponent>());
        covers = Find(Match.All<FieldTopEffectComponent, AccessibleComponent, PositionComponent>().None<CollectHandlerComponent>());
        covered = NewTargets();
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        covered.Clear();
        foreach (var cover in covers)
            covered.Add(World.Get<PositionComponent>(cover).Position);
        Add(targets, underMist: false);
        Add(targets, underMist: true);
    }

    void Add(PlaneTargets targets, bool underMist)
    {
        foreach (var bed in beds)
            if (World.Get<PositionComponent>(bed).Position is var cell && covered.Contains(cell) == underMist && IsValid(cell))
                targets.Add(cell);
    }
}
