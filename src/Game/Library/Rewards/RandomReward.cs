namespace Cloudlift.Game.Library;

public readonly record struct WeightedRewards(int Weight, Reward Variant);

/// Variants of which one is drawn by weight when the reward is paid; beside each, with the same weights,
/// the collection items that may come with it.
public sealed class RandomReward(WeightedRewards[] variants, WeightedRewards[] collections)
{
    public static readonly RandomReward Empty = new([], []);

    public IReadOnlyList<WeightedRewards> Each => variants;
    public IReadOnlyList<WeightedRewards> EachCollection => collections;

    public int Count => variants.Length;
    public Reward First => variants.Length > 0 ? variants[0].Variant : Reward.CreateEmpty();

    /// Every item that any variant may pay, each once.
    public IEnumerable<int> AllItemIds => variants.SelectMany(variant => variant.Variant.Each).Select(entry => entry.Key).Distinct();
}
