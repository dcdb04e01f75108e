namespace Cloudlift.Game.Library;

/// Hearts come back one by one, up to Capacity, RefillSpeed seconds each; Cost buys them at once.
public sealed record EnergyRefill(int Capacity, int RefillSpeed, Reward Cost);

public sealed record Match3Extend(int ExtraMoves, Reward MoveCost);

/// The few numbers that hold for the whole game.
public sealed class LibRule
{
    public EnergyRefill Energy { get; private set; } = new(0, 0, Reward.CreateEmpty());
    public Match3Extend Match3Extend { get; private set; } = new(0, Reward.CreateEmpty());

    /// The purchases that buy more moves: the first time in a level, the second, and so on; the last one repeats.
    public IReadOnlyList<int> RebuyPurchaseIds { get; private set; } = [];

    /// Booster item to the seconds that one unit of it runs.
    public IReadOnlyDictionary<int, int> TimeBoosters { get; private set; } = new Dictionary<int, int>();

    /// Item of an endless booster to the booster item it stands for.
    public IReadOnlyDictionary<int, int> TimeBoostersMap { get; private set; } = new Dictionary<int, int>();

    /// What a new player begins with.
    public Reward StartReward { get; private set; } = Reward.CreateEmpty();

    internal void Read(DesignDocument document, string table) => document.Whole(table, json =>
    {
        var hearts = json["hearts"];
        Energy = new(hearts["capacity"].AsInt(), hearts["timeCost"].AsInt(), RewardReader.Read(hearts["cost"]));
        var extend = json["extendCost"].Idle();
        Match3Extend = new(extend["extraMoves"].AsInt(), RewardReader.Read(extend["moveCost"]));
        RebuyPurchaseIds = json["movesCost"].ToArray(id => id.AsInt());
        TimeBoosters = ReadMap(json["timeBoosters"], "itemId", "time", factor: 60);
        TimeBoostersMap = ReadMap(json["boostersMap"], "infinityBoosterId", "itemId");
        StartReward = RewardReader.Read(json["newUserReward"]);
    });

    static Dictionary<int, int> ReadMap(Json json, string key, string value, int factor = 1)
    {
        var map = new Dictionary<int, int>();
        foreach (var element in json.Elements)
            map[element[key].AsInt()] = (int)Math.Min((long)element[value].AsInt() * factor, int.MaxValue);
        return map;
    }
}
