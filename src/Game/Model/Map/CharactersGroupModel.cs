using System.Diagnostics.CodeAnalysis;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Model;

/// Who walks the map.
public interface ICharactersGroupModel
{
    event Action? OnGroupUpdated;

    CharacterGroupInfo? CurGroup { get; }

    /// A group was chosen, now or in an earlier game.
    bool GroupInitialized { get; }
    void Update(int groupId);
    bool TryGetGroupInfo(int groupId, [NotNullWhen(true)] out CharacterGroupInfo? group);
}
