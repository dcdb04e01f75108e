namespace Cloudlift.Game.Library;

/// What somebody does in one state of the story, and whether they are to be seen at all.
public sealed record LibNpcState(int Id, string NpcId, string StateId, bool IsVisible, LibNpcBehaviour[] Behaviours);

/// One behaviour with its parameters. A rating, when given, takes the place of the behaviour's own.
public sealed record LibNpcBehaviour(string Name, Json Params, int? AnimationAspect = null, int? MapBubbleAspect = null)
{
    public bool HasAnimationAspect => AnimationAspect.HasValue;
    public int AnimationAspectRating => AnimationAspect ?? 0;
    public bool HasMapBubbleAspect => MapBubbleAspect.HasValue;
    public int MapBubbleAspectRating => MapBubbleAspect ?? 0;
}

public interface ILibNpcStates
{
    /// The state must exist: ask ContainsState first.
    LibNpcState GetState(string npcId, string stateId);
    LibNpcBehaviour[] GetBehaviours(string npcId, string stateId);
    bool ContainsState(string npcId, string stateId);
}

public sealed class LibNpcStates : ILibNpcStates
{
    readonly Dictionary<string, LibNpcState> states = [];
    readonly Dictionary<string, LibNpcState>.AlternateLookup<ReadOnlySpan<char>> lookup;

    public LibNpcStates() => lookup = states.GetAlternateLookup<ReadOnlySpan<char>>();

    public IReadOnlyCollection<LibNpcState> EachItem => states.Values;

    public LibNpcState GetState(string npcId, string stateId) => Find(npcId, stateId)
        ?? throw new KeyNotFoundException($"The character {npcId} has no state \"{stateId}\"");

    public LibNpcBehaviour[] GetBehaviours(string npcId, string stateId) => GetState(npcId, stateId).Behaviours;

    public bool ContainsState(string npcId, string stateId) => Find(npcId, stateId) != null;

    /// Looked up many times a minute, so the joined key is put together without a new string.
    LibNpcState? Find(string npcId, string stateId)
    {
        var length = npcId.Length + 1 + stateId.Length;
        var key = length <= 256 ? stackalloc char[length] : new char[length];
        npcId.CopyTo(key);
        key[npcId.Length] = '_';
        stateId.CopyTo(key[(npcId.Length + 1)..]);
        return lookup.TryGetValue(key, out var state) ? state : null;
    }

    internal void Read(DesignDocument document, string table)
    {
        states.Clear();
        document.EachRecord(table, json =>
        {
            var state = new LibNpcState(
                json["id"].AsInt(),
                json["npcId"].AsNodeText(),
                json["stateId"].AsNodeText(),
                json["isVisible"].AsInt() != 0,
                json["behaviour"].ToArray(ReadBehaviour));
            if (!states.TryAdd(state.NpcId + "_" + state.StateId, state))
                throw new FormatException($"the state \"{state.StateId}\" of {state.NpcId} stands in the table twice");
        });
    }

    static LibNpcBehaviour ReadBehaviour(Json json)
    {
        json.RequireObject();
        return new(json["name"].AsNodeText(), json["params"].Keep(), ReadRating(json["animationAspectRating"].Idle()), ReadRating(json["mapBubbleAspectRating"].Idle()));
    }

    static int? ReadRating(Json json) => json.IsAbsent ? null : json.AsInt();
}
