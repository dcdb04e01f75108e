using System.Collections.ObjectModel;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// A meta object that the map shows: its state, the map objects it is made of, and what the design says of it.
public sealed class MetaObject(int state, IReadOnlyList<ObjectId> mapItems, MetaStateInfo[] states)
{
    /// Given for a map object that no (further) design data speaks of.
    public static readonly IReadOnlyList<StateAction> NoActions = [new("", ReadOnlyDictionary<string, object?>.Empty)];

    public int State { get; internal set; } = state;

    public IReadOnlyList<ObjectId> MapItems => mapItems;

    /// None past the last state.
    MetaStateInfo? Info => State < states.Length ? states[State] : null;

    public RandomReward GetReward() => Info?.Reward ?? RandomReward.Empty;
    public IReadOnlyList<StateAction> GetActions() => Info is { } info ? info.Actions ?? [] : NoActions;
    public IReadOnlyList<RandomReward> GetStatesReward() => [.. states.Select(info => info.Reward ?? RandomReward.Empty)];

    public bool CheckStateTrigger(int mapObjectState) => Info?.Trigger.State is { } wanted && Array.IndexOf(wanted, mapObjectState) >= 0;
    public bool CheckDeleteTrigger() => Info is { Trigger.ProcessDelete: true };

    /// What happened to one of its map objects leads on to the next state.
    public bool IsValidAction(int mapObjectState, bool isDelete) => isDelete ? CheckDeleteTrigger() : CheckStateTrigger(mapObjectState);

    internal bool TryMoveOn(int mapObjectState, bool isDelete)
    {
        var leadsOn = IsValidAction(mapObjectState, isDelete);
        if (leadsOn)
            State++;
        return leadsOn;
    }
}
