using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// How far the puzzles of the map are. The map writes them itself, without a transaction.
public interface IPuzzle
{
    PuzzleData? this[PuzzleId id] { get; }
    void UpdateState(PuzzleId id, PuzzleData data);
    bool IsActive(PuzzleId id);
}

public sealed class Puzzle(Storage storage) : BaseModel, IPuzzle
{
    readonly PuzzleStorage storage = new(storage);

    public override void Init() => storage.Fill();

    public PuzzleData? this[PuzzleId id] => storage.puzzles.TryGetValue(id, out var data) ? data : null;
    public void UpdateState(PuzzleId id, PuzzleData data) => storage.puzzles[id] = data;
    public bool IsActive(PuzzleId id) => this[id] is { IsActive: true };
}
