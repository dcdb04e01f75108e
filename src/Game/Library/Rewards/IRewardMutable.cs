namespace Cloudlift.Game.Library;

/// For those who put a reward together piece by piece.
public interface IRewardMutable
{
    /// Adds to what the reward already holds of the item.
    void Add(int itemId, int amount);

    void Remove(int itemId);
    void SetIsCollection(bool isCollection);
}
