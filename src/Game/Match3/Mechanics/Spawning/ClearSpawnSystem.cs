/*
 * Takes ItemSource and the target mark from items that are neither being collected nor a booster
 * reward. BaseSpawnSystem needs both marks, so it passes such items over. The same update also
 * ends the spawn delay of bombs made earlier.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Only an item that is being collected may turn into a bomb: others lose their marks before the bombs are made.
public sealed class ClearSpawnSystem : BoardSystem
{
    Query withdrawn = null!, withdrawnDelayed = null!, spawned = null!;

    protected override void Created()
    {
        RequireMainLoop();
        // Any one of the three is enough to run: a spawn delay must end even when no targets are
        // left.
        Require(Match.AnyOf(ComponentType.Of<DelayBombTarget>(), ComponentType.Of<BombTarget>(), ComponentType.Of<SpawnDelayComponent>()));
        withdrawn = Find(Match.All<ItemSource, BombTarget>().None<CollectHandlerComponent, BoosterRewardSpawnComponent>());
        withdrawnDelayed = Find(Match.All<ItemSource, DelayBombTarget>().None<CollectHandlerComponent, BoosterRewardSpawnComponent>());
        spawned = Find<SpawnDelayComponent>();
    }

    protected override void Update(float delta)
    {
        Withdraw<BombTarget>(withdrawn);
        Withdraw<DelayBombTarget>(withdrawnDelayed);
        World.Remove<SpawnDelayComponent>(spawned);
    }

    void Withdraw<TTarget>(Query targets)
    {
        foreach (var target in targets)
        {
            World.Remove<TTarget>(target);
            World.Remove<ItemSource>(target);
        }
    }
}
