using System.Globalization;
using System.Text.Json.Nodes;

namespace Cloudlift.Game.Library;

public static class RewardHelper
{
    /// As server commands carry it: 100 gold and 2 of item 7 are {"3": 100, "7": 2}.
    public static JsonObject AsJson(Reward reward)
    {
        var json = new JsonObject();
        foreach (var (itemId, amount) in reward.Each)
            json[itemId.ToString(CultureInfo.InvariantCulture)] = amount;
        return json;
    }
}
