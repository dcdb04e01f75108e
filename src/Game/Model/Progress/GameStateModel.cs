namespace Cloudlift.Game.Model;

/// Whether a match-3 level is running. Found true at the start, the game ended inside one, which counts as a loss.
public interface IGameStateModel
{
    bool ReadIsInMatch3();
    void WriteIsInMatch3(bool isInMatch3);
}
