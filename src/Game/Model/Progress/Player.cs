namespace Cloudlift.Game.Model;

public interface IPlayer
{
    string Name { get; set; }

    /// Buttons and the like stay locked until the game unlocks them by name.
    void UnlockValue(string name);
    bool IsLocked(string name);

    int LastCompleteQuest { get; set; }

    /// The exploration level where the player was last.
    int LastLevel { get; set; }
}
