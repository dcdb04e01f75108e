using Cloudlift.Game.DataModel;

namespace Cloudlift.Game.Model;

/// How far the puzzles of the map are. The map writes them itself, without a transaction.
public interface IPuzzle
{
    PuzzleData? this[PuzzleId id] { get; }
    void UpdateState(PuzzleId id, PuzzleData data);
    bool IsActive(PuzzleId id);
}
