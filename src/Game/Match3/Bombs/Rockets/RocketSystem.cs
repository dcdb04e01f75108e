using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Fires the rockets that are being collected. The bolides leave a little later, see BolideSpawnSystem.
public sealed class RocketSystem : BoardSystem
{
    float delay;
    Query rockets = null!;
    SplitDamageDisposeSystem splitDamage = null!;

    protected override void Created()
    {
        RequireMainLoop();
        rockets = Require(Match.All<FieldItemComponent, PositionComponent, RocketComponent, ItemCollectableComponent, CollectQueueComponent>()
            .And<BombTypeComponent, WorldPositionComponent>().None<RocketExplodedComponent, RainbowMarkBombComponent>());
        splitDamage = World.System<SplitDamageDisposeSystem>();
    }

    protected internal override void ReadSettings() => delay = Setting(M3Setting.DelayHorizontalSpawn);

    protected override void Update(float delta)
    {
        foreach (var rocket in rockets)
        {
            // Its own cell explodes in this frame.
            World.Add<RocketExplodedComponent>(rocket);
            // Hit by another rocket, it fires across that one's way.
            var isVertical = World.TryGet<CollectedByRocket>(rocket, out var hit) ? !hit.IsVertical : World.Get<RocketComponent>(rocket).IsVertical;
            var source = BombHelper.SourceId(splitDamage, World.Get<BombTypeComponent>(rocket));
            var spawner = World.Create(new RocketBulletSpawner(isVertical ? Cell.Up : Cell.Right,
                World.Get<WorldPositionComponent>(rocket).Value, delay, source));
            if (World.Has<CarpetComponent>(rocket))
                World.Add<CarpetComponent>(spawner);
            AfterUpdate.Remove<RocketComponent>(rocket);
        }
    }
}
