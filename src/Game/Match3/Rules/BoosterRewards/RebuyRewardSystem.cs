using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Chooses the items that bombs bought with more moves replace.
public sealed class RebuyRewardSystem : BoardSystem
{
    Query rewards = null!, candidates = null!;

    protected override void Created()
    {
        RequireMainLoop();
        rewards = Require<RebuyRewardComponent>();
        candidates = Find(RebuyRewardHelper.Replaceable);
    }

    protected override void Update(float delta)
    {
        VisualTags[] bombs = [.. rewards.ToArray()
            .SelectMany(reward => RebuyRewardHelper.BombsOf(World.Get<RebuyRewardComponent>(reward).TypeInfo, Board.Random))];
        World.Destroy(rewards);

        var items = candidates.ToArray();
        if (items.Length < bombs.Length)
            Log.Warning($"[{GetType().Name}] the board has room for {items.Length} of {bombs.Length} bombs");
        Board.Random.Shuffle(items);
        foreach (var (item, bomb) in items.Zip(bombs))
            RebuyRewardHelper.Mark(World, item, bomb);
    }
}
