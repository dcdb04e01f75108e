using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Records each explosion on an entity of its own, for those who show it, lay carpet under it or break walls with it.
public sealed class ExplodeActionSystem : BoardSystem
{
    static readonly Match Exploding = Match
        .All<PositionComponent, WorldPositionComponent, FieldItemComponent, ItemCollectableComponent, CollectQueueComponent>()
        .None<RainbowMarkBombComponent, ExplosionCreatedComponent>();

    (ComponentType Kind, Query Bombs)[] explosions = [];

    protected override void Created()
    {
        RequireMainLoop();
        Require<CollectQueueComponent, ItemCollectableComponent>();
        explosions = [.. BombAreaHelper.CaseDictionary.Select(explosion => (explosion.Kind, Find(Exploding.And(explosion.Kind))))];
    }

    protected override void Update(float delta)
    {
        foreach (var (kind, bombs) in explosions)
            foreach (var bomb in bombs)
            {
                World.Add<ExplosionCreatedComponent>(bomb);
                var record = BombHelper.CreateExplosion(World, kind, World.Get<PositionComponent>(bomb).Position,
                    World.Get<WorldPositionComponent>(bomb).Value);
                if (World.Has<CarpetComponent>(bomb))
                    World.Add<CarpetComponent>(record);
            }
    }
}
