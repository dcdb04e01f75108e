namespace Cloudlift.Game.Library;

/// Several map items that share one state number, such as the parts of one large building site.
public sealed record MetaItem(int Id)
{
    /// Element k is state k; none when the document gives no state.
    public MetaStateInfo[]? States { get; internal set; }
}

public sealed record MetaStateInfo(int MetaId, int State, RandomReward? Reward, StateTrigger Trigger, StateAction[]? Actions)
{
    internal static readonly MetaStateInfo Empty = new(0, 0, null, new(null, false), null);
}

/// What moves a meta object on to its next state: one of its map items reaches one of these states, or is deleted.
public sealed record StateTrigger(int[]? State, bool ProcessDelete);

public sealed class LibMetaItems : DesignTable<MetaItem>
{
    /// Numbers below the highest are all kept in memory; no building has this many steps.
    const int HighestState = 1000;

    /// None for an unknown object; an empty state for a number that the object doesn't have.
    public MetaStateInfo? this[int id, int state]
    {
        get
        {
            if (this[id]?.States is not { } states)
                return null;
            return (uint)state < (uint)states.Length ? states[state] : MetaStateInfo.Empty;
        }
    }

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var item = new MetaItem(json["id"].AsInt());
            if (item.Id != 0)
                Set(item.Id, item);
        });
    }

    internal void ReadStates(DesignDocument document, string table)
    {
        var states = new List<MetaStateInfo>();
        document.EachRecord(table, json =>
        {
            if (json["state"].AsInt() > HighestState)
                throw new FormatException($"state {json["state"].AsInt()} is beyond the highest possible one, {HighestState}");
            states.Add(new(
                json["metaId"].AsInt(),
                json["state"].AsInt(),
                RandomRewardReader.Read(json["reward"]),
                ReadTrigger(json["trigger"]),
                ActionReader.ReadActions(json["actions"])));
        });

        foreach (var ofItem in states.GroupBy(state => state.MetaId))
            if (this[ofItem.Key] is { } item)
                item.States = FillGaps(ofItem.OrderBy(state => state.State));
    }

    static StateTrigger ReadTrigger(Json json)
    {
        var state = json["state"];
        return new(
            state.IsAbsentOrNull ? null : state.IsArray ? state.ToArray(element => element.AsInt()) : [state.AsInt()],
            json["delete"].AsFlag());
    }

    /// One element for each number from 0 to the highest: a number without a state of its own repeats the one
    /// below it, and the later of two states with the same number counts.
    static MetaStateInfo[] FillGaps(IEnumerable<MetaStateInfo> sorted)
    {
        var filled = new List<MetaStateInfo>();
        foreach (var state in sorted.Where(state => state.State >= 0))
        {
            while (filled.Count <= state.State)
                filled.Add((filled.Count > 0 ? filled[^1] : MetaStateInfo.Empty) with { State = filled.Count });
            filled[state.State] = state;
        }
        return filled.Count > 0 ? [.. filled] : [MetaStateInfo.Empty];
    }
}
