namespace Cloudlift.Game.Library;

/// Reads [{"weight": 1, "reward": {...}}, ...]; the variants may have names: {"usual": {"weight": 1, ...}, ...}.
public static class RandomRewardReader
{
    const int HighestWeight = 1_000_000;

    public static RandomReward Read(Json json)
    {
        var count = json.Length;
        if (count == 0)
            return RandomReward.Empty;
        if (json.IsObject && !json.Children.All(static variant => variant.IsObject))
        {
            json.Expect("a list, [{ \"weight\": 1, \"reward\": { ... } }],");
            return RandomReward.Empty;
        }
        var (variants, collections) = (new WeightedRewards[count], new WeightedRewards[count]);
        var index = 0;
        foreach (var variant in json.Children)
        {
            var (weight, reward) = (variant["weight"].AsInt(0, HighestWeight), variant["reward"]);
            variants[index] = new(weight, RewardReader.Read(reward));
            collections[index++] = new(weight, RewardReader.ReadCollection(reward));
        }
        return new(variants, collections);
    }
}
