namespace Cloudlift.Game.Library;

/// Reads [{"weight": 1, "reward": {...}}, ...].
public static class RandomRewardReader
{
    public static RandomReward Read(Json json)
    {
        var reward = new RandomReward();
        foreach (var variant in json.IsObject ? json.Members.Select(member => member.Value) : json.Elements)
        {
            var weight = variant["weight"].AsInt();
            reward.Add(weight, RewardReader.Read(variant["reward"]));
            reward.AddCollection(weight, RewardReader.ReadCollection(variant["reward"]));
        }
        return reward;
    }
}
