using System.Numerics;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3;

namespace Cloudlift.Game.Tests.Core;

public class ObjectPoolTests
{
    static readonly AnimationId Crack = new(ComponentType.Of<BoxItemComponent>(), 0), Blast = new(ComponentType.Of<Bomb5ItemComponent>(), 0);

    sealed class Effect(AnimationId id) : Component, IPoolAnimation
    {
        public AnimationId Id => id;
        public float AnimationLength => 1;
        public bool IsAvailable { get; private set; }
        public void Init(Vector3 position) => (IsAvailable, Object.WorldPosition) = (false, position);
        public void UpdatePosition(Vector3 position) { }
        public void Release() => IsAvailable = true;
        void IPoolAnimation.Destroy() => Object.DestroyNow();
    }

    readonly Stage stage = new();

    ObjectPool Open(params KeyValuePair<AnimationId, PoolInitParams>[] start)
    {
        var pool = new ObjectPool
        {
            AnimationPrefabs = [.. new[] { Crack, Blast }.Select(id => new Prefab($"{id}", () => new SceneObject("Effect", new Effect(id))))],
            StartParams = start,
            OccursInLevel = _ => false,
        };
        stage.Place(new SceneObject("Pool", pool));
        stage.Step(0.1f);
        return pool;
    }

    [Fact]
    public void A_burst_is_made_over_frames_and_never_within_the_call()
    {
        var pool = Open();
        for (var i = 0; i < 12; i++)
            Assert.Null(pool.Get(Crack, default));
        stage.Step(0.1f);
        Assert.Equal(10, pool.Object.Children.Count);
        stage.Step(0.1f);
        Assert.Equal(12, pool.Object.Children.Count);
        Assert.NotNull(pool.Get(Crack, default));
        Assert.False(pool.HasAnimation(new AnimationId(Crack.AnimationType, 1)));
    }

    [Fact]
    public void Only_what_the_level_needs_is_made_ahead()
    {
        var pool = Open(new(Crack, new(3, 20, Mandatory: false)), new(Blast, new(2, 10, Mandatory: true)));
        Assert.Equal(2, pool.Object.Children.Count);
        Assert.NotNull(pool.Get(Blast, default));
    }

    [Fact]
    public void Once_more_were_made_than_are_kept_returned_ones_are_given_up()
    {
        var pool = Open(new KeyValuePair<AnimationId, PoolInitParams>(Blast, new(2, 2, Mandatory: true)));
        var first = pool.Get(Blast, default)!;
        pool.Release(first);
        Assert.Same(first, pool.Get(Blast, default));
        pool.Get(Blast, default);
        Assert.Null(pool.Get(Blast, default));
        stage.Step(0.1f);
        pool.Release(first);
        Assert.False(((Effect)first).IsAlive);
        Assert.NotSame(first, pool.Get(Blast, default));
    }
}
