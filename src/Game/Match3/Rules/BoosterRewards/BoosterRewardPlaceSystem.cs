using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Chooses the items that the boosters taken along replace: first where the level's designer wants them, never where they are not wanted.
public sealed class BoosterRewardPlaceSystem : BoardSystem
{
    Query rewards = null!, candidates = null!;

    protected override void Created()
    {
        RequireMainLoop();
        rewards = Require<BoosterRewardComponent>();
        Require<PermissionComponent>();
        Require<FieldPlaceComponent, PositionComponent, AccessibleComponent>();
        candidates = Find(RebuyRewardHelper.Replaceable.And<BoosterSpawnFlagComponent>().None<BoosterBlockComponent>());
    }

    protected override void Update(float delta)
    {
        VisualTags[] bombs = [.. rewards.ToArray()
            .SelectMany(reward => RebuyRewardHelper.BombsOf(World.Get<BoosterRewardComponent>(reward).TypeInfo, Board.Random))];
        World.Destroy(rewards);

        var items = candidates.ToArray().Where(item => FlagOf(item) != BoosterSpawnFlags.Protect).ToArray();
        if (items.Length < bombs.Length)
            Log.Warning($"[{GetType().Name}] the board has room for {items.Length} of {bombs.Length} bombs");
        Board.Random.Shuffle(items);
        foreach (var (item, bomb) in items.OrderBy(item => FlagOf(item) != BoosterSpawnFlags.Allow).Zip(bombs))
            RebuyRewardHelper.Mark(World, item, bomb);
    }

    BoosterSpawnFlags FlagOf(Entity item) => World.Get<BoosterSpawnFlagComponent>(item).Value;
}
