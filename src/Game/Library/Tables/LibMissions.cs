namespace Cloudlift.Game.Library;

/// One match-3 level: Asset is its level document, HintName the hint shown while it loads.
public sealed record Mission(int Id, string Asset, string? HintName, Reward Reward, Reward Bonus, int Difficulty)
{
    /// What winning pays, as a new reward.
    public Reward TotalReward => Reward + Bonus;
}

public sealed class LibMissions : DesignTable<Mission>
{
    const int Hardest = 2;

    int lastId;

    /// The mission, or none where the ids have a gap. After the last one the first ones come again.
    public new Mission? this[int id] => lastId == 0 ? null : base[(int)(unchecked((uint)id - 1) % (uint)lastId) + 1];

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        lastId = 0;
        document.EachRecord(table, json =>
        {
            var mission = new Mission(
                json["id"].AsInt(),
                json["asset"].AsText() ?? "",
                json["hintName"].AsText(),
                RewardReader.Read(json["reward"]),
                RewardReader.Read(json["bonus"]),
                json["difficulty"].AsInt(0, Hardest));
            if (mission.Asset.Length == 0)
                return;
            Set(mission.Id, mission);
            lastId = Math.Max(lastId, mission.Id);
        });
    }
}
