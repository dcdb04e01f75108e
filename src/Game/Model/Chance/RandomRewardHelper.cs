using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Draws one of several rewards by their weights. Where there is no choice, chance doesn't move on.
public static class RandomRewardHelper
{
    /// May be the design table's own reward: only read it.
    public static Reward GetReward(IGeneratorInternal generator, IReadOnlyList<WeightedRewards> variants) => variants.Count switch
    {
        0 => Reward.CreateEmpty(),
        1 => variants[0].Variant,
        _ => variants[generator.ArrayChanceInt([.. variants.Select(variant => variant.Weight)])].Variant,
    };

    public static Reward GetRewardFromRandom(IGeneratorInternal generator, RandomReward reward) => GetReward(generator, reward.Each);

    public static Reward GetCollectionRewardFromRandom(IGeneratorInternal generator, RandomReward reward) =>
        GetReward(generator, reward.EachCollection);
}
