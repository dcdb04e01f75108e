using Cloudlift.Engine.Entities;
using Cloudlift.Game.Match3;

namespace Cloudlift.Benchmarks;

/// What the entity world itself costs on a board of 9 x 9. Wanted: at most 0.03 ms for the frame at rest, without
/// a byte allocated, and at most 0.06 ms for the changes.
static class BoardFrame
{
    const int Systems = 255, Queries = 400;

    // Enough for the code to be fully compiled on the way.
    const int Times = 30_000;

    public static void Run()
    {
        var resting = BoardWorld();
        // Each system is a type of its own, as in the game.
        var kinds = ComponentKinds().Take(16).ToArray();
        foreach (var (a, b) in kinds.SelectMany(a => kinds.Select(b => (a, b))).Take(Systems))
            resting.Add((EntitySystem)Activator.CreateInstance(typeof(Resting<,>).MakeGenericType(a, b))!);
        resting.CreateSystems();
        Measure.Run("255 systems run, nothing happens", () => resting.Update(0.016f), Times);

        var busy = BoardWorld();
        var items = busy.Query<FieldItemComponent, PositionComponent>().ToArray();
        var tagged = Ask(busy);
        Measure.Run($"a tag on and off 81 items, {tagged} of {Queries} queries ask for it", () =>
        {
            foreach (var item in items)
                busy.Add(item, new CollectHandlerComponent(1));
            foreach (var item in items)
                busy.Remove<CollectHandlerComponent>(item);
        }, Times);
    }

    static World BoardWorld()
    {
        var world = new World("Benchmark");
        for (var i = 0; i < 81; i++)
        {
            var cell = new PositionComponent(new Cell(i % 9, i / 9));
            world.Create(cell, new FieldPlaceComponent(), new GravityComponent(Cell.Down), new AccessibleComponent());
            var item = world.Create(cell, new FieldItemComponent(), new ItemHierarchyComponent(2), new AccessibleComponent());
            foreach (var type in ComponentKinds())
                world.Add(item, ComponentType.Of(type));
        }
        return world;
    }

    /// What every colour on the board carries.
    static Type[] ComponentKinds() =>
    [
        typeof(PositionComponent), typeof(FieldItemComponent), typeof(AccessibleComponent), typeof(ItemHierarchyComponent),
        typeof(WorldPositionComponent), typeof(WorldScaleComponent), typeof(RedItemComponent), typeof(SimpleItemComponent),
        typeof(ItemMovableComponent), typeof(ItemCollectableComponent), typeof(ItemSwipeableComponent), typeof(ItemMatchingComponent),
        typeof(GoalFlyComponent), typeof(AnalyticIdComponent), typeof(TagDataComponent), typeof(SimplePlaneTargetComponent),
    ];

    /// As many queries as a board has, over all its components. The tag is one of the busiest: a fifth of them ask for it,
    /// most of those to leave out what is being collected.
    static int Ask(World world)
    {
        var types = typeof(Board).Assembly.GetTypes()
            .Where(t => t is { IsValueType: true, IsEnum: false, IsPublic: true, Namespace: "Cloudlift.Game.Match3" } && t.Name.EndsWith("Component", StringComparison.Ordinal))
            .OrderBy(t => t.Name, StringComparer.Ordinal).Select(ComponentType.Of).ToArray();
        var asked = new HashSet<Query>();
        var random = new Random(1);
        var tagged = 0;
        while (asked.Count < Queries)
        {
            var common = ComponentKinds();
            var match = Match.Of(ComponentType.Of(common[random.Next(common.Length)]), ComponentType.Of(common[random.Next(common.Length)]));
            if (random.Next(3) > 0)
                match = match.And(types[random.Next(types.Length)]);
            if (random.Next(2) > 0)
                match = match.None(types[random.Next(types.Length)]);
            var ask = random.Next(20);
            match = ask == 0 ? match.And<CollectHandlerComponent>() : ask < 4 ? match.None<CollectHandlerComponent>() : match;
            if (asked.Add(world.Query(match)) && ask < 4)
                tagged++;
        }
        return tagged;
    }

    sealed class Resting<A, B> : EntitySystem
    {
        protected override void Created()
        {
            Require<A>();
            Require<B>();
        }
    }
}
