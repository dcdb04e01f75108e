using Cloudlift.Engine.Entities;

namespace Cloudlift.Engine.Tests;

public class EntityTests
{
    struct Red;
    struct Blue;
    record struct Cell(int X, int Y);

    readonly World world = new("Test");

    [Fact]
    public void A_query_lists_entities_in_the_order_of_their_creation_whatever_the_order_of_tagging()
    {
        var first = world.Create(new Cell(1, 0));
        var second = world.Create(new Cell(2, 0));
        world.Destroy(first);
        var reused = world.Create(new Cell(3, 0));
        var red = world.Query<Red>();
        world.Add<Red>(reused);
        world.Add<Red>(second);

        Assert.Equal([second, reused], red.ToArray());
        Assert.False(world.Exists(first));
        Assert.Equal(first.Index, reused.Index);
    }

    [Fact]
    public void A_walk_sees_what_matched_at_its_start_and_skips_what_no_longer_does()
    {
        var cells = Enumerable.Range(0, 5).Select(i => world.Create(new Cell(i, 0), new Red())).ToArray();
        var walked = new List<int>();
        foreach (var entity in world.Query<Red>())
        {
            var x = world.Get<Cell>(entity).X;
            walked.Add(x);
            if (x == 1)
            {
                world.Remove<Red>(cells[2]);
                world.Destroy(cells[3]);
                world.Create(new Cell(9, 9), new Red());
            }
        }
        Assert.Equal([0, 1, 4], walked);
        Assert.Equal(4, world.Query<Red>().Count);
    }

    [Fact]
    public void All_any_and_none_decide_together_and_stay_up_to_date()
    {
        var query = world.Query(Match.All<Cell>().Any<Red, Blue>().None<Template>());
        var entity = world.Create(new Cell(0, 0));
        Assert.True(query.IsEmpty);
        world.Add<Red>(entity);
        world.Add<Blue>(entity);
        world.Remove<Red>(entity);
        Assert.Equal(entity, query.Single);
        world.Remove<Blue>(entity);
        Assert.True(query.IsEmpty);
    }

    [Fact]
    public void A_template_is_found_only_when_asked_for_and_its_copy_is_ordinary()
    {
        var template = world.Create(new Cell(4, 5), new Template());
        Assert.True(world.Query<Cell>().IsEmpty);
        Assert.Equal(template, world.Query<Cell, Template>().Single);
        Assert.Equal(new Cell(4, 5), world.Get<Cell>(world.Copy(template)));
        Assert.Equal(1, world.Query<Cell>().Count);
    }

    [Fact]
    public void Whatever_happens_queries_hold_just_what_matches_in_the_order_of_creation()
    {
        var random = new Random(7);
        var living = new List<Entity>();
        Query[] queries =
        [
            world.Query(Match.All<Red>().None<Blue>()), world.Query(Match.AnyOf(ComponentType.Of<Red>(), ComponentType.Of<Cell>())),
            world.Query<Red, Blue>(), world.Query(Match.Everything.None<Red>()),
        ];
        Func<Entity, bool>[] expected =
        [
            e => world.Has<Red>(e) && !world.Has<Blue>(e), e => world.Has<Red>(e) || world.Has<Cell>(e),
            e => world.Has<Red>(e) && world.Has<Blue>(e), e => !world.Has<Red>(e),
        ];
        for (var step = 0; step < 3000; step++)
        {
            var some = living.Count > 0 ? living[random.Next(living.Count)] : Entity.Null;
            switch (random.Next(9))
            {
                case 0 or 1: living.Add(world.Create()); break;
                case 2: living.Remove(some); world.Destroy(some); break;
                case 3: world.Add<Red>(some); break;
                case 4: world.Remove<Red>(some); break;
                case 5: world.Add<Blue>(some); break;
                case 6: world.Remove<Blue>(some); break;
                case 7: world.Add(some, new Cell(step, 0)); break;
                case 8: world.Remove<Cell>(some); break;
            }
            // Read now and then only: changes between two readings must add up.
            if (random.Next(5) == 0)
                for (var i = 0; i < queries.Length; i++)
                    Assert.Equal(living.Where(expected[i]), queries[i].ToArray());
        }
    }

    sealed class Recolour(List<string> seen) : EntitySystem
    {
        Query reds = null!;
        protected override void Created() => reds = Require<Red>();
        protected override void StartedRunning() => seen.Add("start");
        protected override void Update(float delta)
        {
            foreach (var red in reds)
            {
                AfterUpdate.Remove<Red>(red);
                AfterUpdate.Add<Blue>(red);
            }
            seen.Add($"{reds.Count} red");
        }
    }

    sealed class Broken : EntitySystem
    {
        protected override void Update(float delta) => throw new InvalidOperationException("broken on purpose");
    }

    sealed class CountBlue(List<string> seen) : EntitySystem
    {
        Query blues = null!;
        protected override void Created() => blues = Find<Blue>();
        protected override void Update(float delta) => seen.Add($"{blues.Count} blue");
    }

    [Fact]
    public void Systems_run_in_order_only_with_work_to_do_and_see_the_deferred_changes_of_the_one_before()
    {
        var seen = new List<string>();
        world.Add(new Recolour(seen));
        world.Add(new Broken());
        world.Add(new CountBlue(seen));
        world.CreateSystems();

        using var log = Diagnostics.Log.Capture();
        world.Update(0.1f);
        Assert.Empty(seen);
        world.Create(new Red());
        world.Update(0.1f);
        Assert.Equal(["start", "1 red", "1 blue"], seen);
        world.Update(0.1f);
        world.Create(new Red());
        world.Update(0.1f);
        Assert.Equal(["1 blue", "start", "1 red", "2 blue"], seen[3..]);
        Assert.Contains("[Test] Broken.Update", log.Errors.First());
    }
}
