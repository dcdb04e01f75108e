using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// Whether a match-3 level is running. Found true at the start, the game ended inside one, which counts as a loss.
public interface IGameStateModel
{
    bool ReadIsInMatch3();
    void WriteIsInMatch3(bool isInMatch3);
}

public sealed class GameStateModel(Storage storage) : BaseModel, IGameStateModel
{
    readonly GameStateStorage storage = new(storage);

    public override void Init() => storage.Fill();

    public bool ReadIsInMatch3() => storage.ReadIsInMatch3();
    public void WriteIsInMatch3(bool isInMatch3) => storage.SetIsInMatch3(isInMatch3);
}
