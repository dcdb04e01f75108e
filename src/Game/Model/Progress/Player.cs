using Cloudlift.Game.Saves;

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

    /// What was learned on the board, a bit for each skill. The board writes it itself, without a transaction.
    int BoardSkills { get; set; }
}

public sealed class Player(Storage storage) : BaseModel, IPlayer
{
    readonly LockValuesStorage lockStorage = new(storage);
    readonly IntegerValuesStorage intStorage = new(storage);

    public string Name { get; set; } = "";

    public override void Init()
    {
        lockStorage.Fill();
        intStorage.Fill(IntegerType.lastLevel, IntegerType.lastCompleteQuest, IntegerType.boardSkills);
    }

    public void UnlockValue(string name) => lockStorage.locks[name] = false;
    public bool IsLocked(string name) => !lockStorage.locks.TryGetValue(name, out var isLocked) || isLocked;

    public int LastCompleteQuest
    {
        get => intStorage.GetInt(IntegerType.lastCompleteQuest);
        set => intStorage.number[IntegerType.lastCompleteQuest] = value;
    }

    public int LastLevel
    {
        get => intStorage.GetInt(IntegerType.lastLevel);
        set => intStorage.number[IntegerType.lastLevel] = value;
    }

    public int BoardSkills
    {
        get => intStorage.GetInt(IntegerType.boardSkills);
        set => intStorage.number[IntegerType.boardSkills] = value;
    }
}
