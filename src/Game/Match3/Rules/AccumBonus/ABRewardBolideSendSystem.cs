using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Sends the boosters of a full bar to the board, where they replace colours that no goal needs, if there are enough.
public sealed class ABRewardBolideSendSystem : BoardSystem
{
    Query rewards = null!, requests = null!, candidates = null!, finished = null!;
    int underway;

    protected override void Created()
    {
        RequireMainLoop();
        rewards = Require<AccumBonusItemDataComponent>();
        requests = Require(Match.All<ABSpawnReadyComponent>().None<ABSpawnProcessingComponent>());
        finished = Find<FinishStateComponent>();
        candidates = Find(DeliverySystem.Free.And<FieldItemComponent, SimpleItemComponent>().None<ItemSimpleMovingComponent>());
    }

    protected override void Update(float delta)
    {
        // A payout that still waits after the victory is worth a star instead.
        if (!finished.IsEmpty)
        {
            World.Destroy(requests);
            return;
        }
        VisualTags[] boosters = [.. rewards.ToArray().Select(reward => World.Get<AccumBonusItemDataComponent>(reward))
            .SelectMany(reward => Enumerable.Repeat(reward.BonusTag, reward.Count))];
        var items = candidates.ToArray();
        // It waits for room, and the energy with it.
        if (items.Length < boosters.Length)
            return;
        Board.Random.Shuffle(items);
        var request = requests.First;
        World.Add<ABSpawnProcessingComponent>(request);
        underway = boosters.Length;
        foreach (var (item, booster) in items.OrderBy(item => Goals.AskFor(World, item)).Zip(boosters).ToArray())
            World.System<DeliverySystem>().Send(BolideKind.Reward, World.Get<PositionComponent>(item).Position, item, booster, _ =>
            {
                if (--underway == 0)
                    World.Destroy(request);
            });
        World.System<ABRewardCalculateSystem>().PayOut();
    }
}
