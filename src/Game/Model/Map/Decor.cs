namespace Cloudlift.Game.Model;

public readonly record struct DecorId(int ChapterId, string UID, int LibId);

public readonly record struct DecorData(DecorId Id, bool IsActive);

/// Which scenery of the map is active. Kept until the game ends.
public interface IDecor
{
    event Action<DecorData>? OnChanged;

    /// Of another library id when there is none of this one.
    DecorData? this[DecorId id] { get; }
    bool IsActive(DecorId id);
    void PlayAnimation(DecorId id, string animation);
    void SetActive(DecorId id, bool isActive);
}
