namespace Cloudlift.Game.Library;

/// Something that stands on the map and goes through states: a bridge to mend, a bush to clear, a chest.
public sealed record MapItem(int Id, int Chapter, string Comment, string Hints)
{
    /// In the order of their numbers; none for an item that nothing can be done with.
    public StateInfo[]? States { get; internal set; }
}

/// One state of a map item: what it costs to reach, what it may pay, and what happens then.
public sealed record StateInfo(
    int ItemId, int Order, int VisualOrder, Reward Cost, RandomReward Reward, StateAction[] Actions, bool IsAutoStart)
{
    public bool IsValid => ItemId != 0;

    /// Needs anything but energy: the player builds it instead of just touching it.
    public bool IsBuilding
    {
        get
        {
            foreach (var (itemId, _) in Cost.Each)
                if (itemId != Library.Reward.EnergyId)
                    return true;
            return false;
        }
    }
}

/// The map items of one type.
public sealed class LibMapItems : DesignTable<MapItem>
{
    /// The item's state of that number, or none.
    public StateInfo? this[int id, int state]
    {
        get
        {
            if (state >= 0 && this[id]?.States is { } states)
                foreach (var info in states)
                    if (info.Order == state)
                        return info;
            return null;
        }
    }

    public StateInfo? GetState(int id, int state) => this[id, state];

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            // Only scenery has something to say by itself.
            var item = new MapItem(json["id"].AsInt(), json["chapter"].AsInt(), json["_comment"].AsNodeText(),
                (table == "mapQuestDecorItem" ? json["hints"] : json["hints"].Idle()).AsNodeText());
            if (item.Id != 0)
                Set(item.Id, item);
        });
    }

    internal void ReadStates(DesignDocument document, string table)
    {
        var states = new List<StateInfo>();
        document.EachRecord(table, json => states.Add(new(
            json["itemId"].AsInt(),
            json["order"].AsInt(),
            json["visualOrder"].AsInt(),
            RewardReader.Read(json["cost"]),
            RandomRewardReader.Read(json["reward"]),
            ActionReader.ReadActions(json["actions"]),
            json["isAutoStart"].AsSwitch())));

        foreach (var ofItem in states.GroupBy(state => state.ItemId))
            if (this[ofItem.Key] is { } item)
                item.States = [.. ofItem.OrderBy(state => state.Order)];
    }
}
