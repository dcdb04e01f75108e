using System.Diagnostics.CodeAnalysis;

namespace Cloudlift.Game.Library;

/// Those who walk the map together: the first leads, the others follow.
public sealed record CharacterGroupInfo(int Id, IReadOnlyList<CharacterGroupInfo.CharacterInfo> Characters)
{
    /// Id is the character's text id; a trash-interacting one clears things out of the way.
    public sealed record CharacterInfo(string Id, bool IsTrashInteracting);

    public CharacterInfo MainCharacter => Characters[0];
    public IEnumerable<CharacterInfo> SecondaryCharacters => Characters.Skip(1);
}

public interface ILibCharactersGroup
{
    bool TryGetGroup(int id, [NotNullWhen(true)] out CharacterGroupInfo? group);

    /// The table has been read at least once.
    bool Inited { get; }

    /// Raised after every reading.
    event Action? OnInited;
}

public sealed class LibCharactersGroup : DesignTable<CharacterGroupInfo>, ILibCharactersGroup
{
    public bool Inited { get; private set; }
    public event Action? OnInited;

    public bool TryGetGroup(int id, [NotNullWhen(true)] out CharacterGroupInfo? group) => (group = this[id]) != null;

    internal void Read(DesignDocument document, string table)
    {
        Clear();
        document.EachRecord(table, json =>
        {
            var id = json["id"].AsInt();
            Add(id, new(id, json["data"].ToArray(ReadCharacter)));
        });
        Inited = true;
        OnInited?.Invoke();
    }

    static CharacterGroupInfo.CharacterInfo ReadCharacter(Json json)
    {
        json.RequireObject();
        var clears = json["isTrashInteracting"];
        return new(json["npcId"].AsNodeText(), clears.IsAbsent || clears.IsNumber && clears.AsInt() == 1);
    }
}
