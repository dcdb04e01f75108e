using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Colours and bombs that are goals; of each kind those in a stack, such as a colour under ice, before the others.
/// Where they are not enough, any colour.
public sealed class SimpleItemsPlaneSearchSystem : BasePlaneSearchSystem
{
    /// Items of any of the kinds, for goals of any of the kinds.
    sealed record Tier(VisualTags[] Goals, ComponentType[] Items, bool IsStacked);

    static readonly VisualTags[] Rockets = [VisualTags.RocketVertical, VisualTags.RocketHorizontal];
    static readonly ComponentType[] Blasts = [Of<RocketComponent>(), Of<Bomb5ItemComponent>()];

    /// The best first; colours come before them. Rocket goals take area bombs too, and a goal of area bombs nothing.
    static readonly Tier[] Bombs =
    [
        new([VisualTags.Boomerang], [Of<PlaneComponent>()], IsStacked: true),
        new(Rockets, Blasts, IsStacked: true),
        new([VisualTags.Rainbow], [Of<RainbowBombComponent>()], IsStacked: true),
        new([VisualTags.Boomerang], [Of<PlaneComponent>()], IsStacked: false),
        new(Rockets, Blasts, IsStacked: false),
        new([VisualTags.Rainbow], [Of<RainbowBombComponent>()], IsStacked: false),
    ];

    readonly List<Query> queries = [];
    readonly List<VisualTags> goalTags = [];
    Query goals = null!, simpleItems = null!;
    int seen = -1;

    protected override void Created()
    {
        base.Created();
        goals = RequireGoal<SimplePlaneTargetComponent>();
        simpleItems = Find(Match.All<PositionComponent, AccessibleComponent, FieldItemComponent, SimpleItemComponent>().None<FreezeFieldForBolideComponent>());
    }

    protected override void FindTargets(PlaneTargets targets)
    {
        if (seen != goals.Version)
            UpdateQueries();
        foreach (var items in queries)
        {
            if (targets.Count >= Planes.Count)
                return;
            AddItems(targets, items, includeEmpty: true);
        }
        foreach (var item in simpleItems)
        {
            if (targets.Count >= Planes.Count)
                return;
            if (World.Get<PositionComponent>(item).Position is var cell && IsValid(cell))
                targets.Add(cell);
        }
    }

    void UpdateQueries()
    {
        seen = goals.Version;
        queries.Clear();
        TagsToTypeHelper.GetGoalsTags<SimplePlaneTargetComponent>(World, goalTags);
        var colours = goalTags.Where(tag => Board.Kinds.Of(tag).Group == Of<SimpleItemComponent>()).Select(tag => Board.Kinds.Of(tag).Type!).ToArray();
        if (colours.Length > 0)
        {
            queries.Add(GetQueryItems(colours, isStacked: true));
            queries.Add(GetQueryItems(colours, isStacked: false));
        }
        foreach (var (kinds, items, isStacked) in Bombs)
            if (goalTags.Exists(kinds.Contains))
                queries.Add(GetQueryItems(items, isStacked));
    }

    Query GetQueryItems(ComponentType[] kinds, bool isStacked)
    {
        var items = Match.All<PositionComponent, AccessibleComponent>().Any(kinds)
            .None<WheelPartComponent, DonutItemComponent, CollectHandlerComponent, NeedItemChangeComponent>().None<FreezeFieldForBolideComponent>();
        return World.Query(isStacked ? items.And<LowLevelItemComponent>() : items);
    }
}
