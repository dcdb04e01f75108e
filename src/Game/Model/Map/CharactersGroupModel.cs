using System.Diagnostics.CodeAnalysis;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Who walks the map.
public interface ICharactersGroupModel
{
    event Action? OnGroupUpdated;

    CharacterGroupInfo? CurGroup { get; }

    /// A group was chosen, now or in an earlier game.
    bool GroupInitialized { get; }
    void Update(int groupId);

    /// Chosen, and saved, but the map hears of it only when it comes to it and calls Update.
    void Choose(int groupId);
    bool TryGetGroupInfo(int groupId, [NotNullWhen(true)] out CharacterGroupInfo? group);
}

public sealed class CharactersGroupModel(Storage storage) : BaseModel, ICharactersGroupModel
{
    [Inject] readonly ILibCharactersGroup libGroups = null!;

    readonly IntegerValuesStorage storage = new(storage);

    public event Action? OnGroupUpdated;

    public override void Init() => storage.Fill(IntegerType.charactersGroupId);

    // Looked up at every question: the library may be loaded after the model.
    public CharacterGroupInfo? CurGroup =>
        storage.number.TryGetValue(IntegerType.charactersGroupId, out var id) && TryGetGroupInfo((int)id, out var group) ? group : null;

    public bool GroupInitialized => CurGroup != null;

    public void Update(int groupId)
    {
        if (TryGetGroupInfo(groupId, out _))
        {
            Choose(groupId);
            OnGroupUpdated.Tell();
        }
        else
            Log.Error($" group id '{groupId}' not found!!!");
    }

    public void Choose(int groupId) => storage.number[IntegerType.charactersGroupId] = groupId;

    public bool TryGetGroupInfo(int groupId, [NotNullWhen(true)] out CharacterGroupInfo? group) => libGroups.TryGetGroup(groupId, out group);
}
