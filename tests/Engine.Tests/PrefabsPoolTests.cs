using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Pools;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests;

public class PrefabsPoolTests
{
    readonly Stage stage = new();
    readonly PrefabsPool pool = new();
    readonly Prefab spark;
    int built;

    public PrefabsPoolTests()
    {
        stage.Place(new SceneObject("Pool", pool));
        spark = new Prefab("Spark", () =>
        {
            built++;
            return new SceneObject("Spark") { Position = new(1, 2, 0), Rotation = 30 };
        });
    }

    [Fact]
    public void A_freed_instance_is_handed_out_again_placed_and_active()
    {
        var (left, right) = (stage.Place(new SceneObject("Left")), stage.Place(new SceneObject("Right") { Position = new(10, 0, 0) }));
        var first = pool.Alloc(spark, left);
        Assert.Equal(new Vector3(1, 2, 0), first.WorldPosition);
        pool.Free(first);
        Assert.False(first.Active);

        var again = pool.Alloc(spark, new Vector3(5, 5, 0), 90, right);
        Assert.Same(first, again);
        Assert.Same(right, again.Parent);
        Assert.True(again.Active);
        Assert.Equal(new Vector3(5, 5, 0), again.WorldPosition);
        Assert.Equal(90, again.WorldRotation, 3);
        Assert.Equal(new Vector3(11, 2, 0), pool.Alloc(spark, right, inWorldSpace: false).WorldPosition);
    }

    [Fact]
    public void An_instance_that_went_down_with_its_parent_is_never_handed_out()
    {
        var parent = stage.Place(new SceneObject("Parent"));
        var lost = pool.Alloc(spark, parent);
        pool.Free(lost);
        parent.DestroyNow();
        var next = pool.Alloc(spark);
        Assert.NotSame(lost, next);
        Assert.True(next.IsAlive);
    }

    [Fact]
    public void Giving_back_later_waits_in_game_time()
    {
        var instance = pool.Alloc(spark);
        pool.Free(instance, 0.5f);
        stage.Time.Scale = 0;
        for (var i = 0; i < 10; i++) stage.Step(0.1f);
        Assert.True(instance.Active);
        stage.Time.Scale = 1;
        for (var i = 0; i < 6; i++) stage.Step(0.1f);
        Assert.False(instance.Active);
    }

    [Fact]
    public void Preloaded_instances_are_used_before_new_ones_are_made_and_strangers_are_destroyed()
    {
        pool.PreloadItems(spark, null, 5);
        var before = built;
        Assert.Equal(5, Enumerable.Range(0, 5).Select(_ => pool.Alloc(spark)).Distinct().Count());
        Assert.Equal(before, built);

        var stranger = stage.Place(new SceneObject("Stranger"));
        pool.Free(stranger);
        stage.Step(0.1f);
        Assert.False(stranger.IsAlive);
    }
}
