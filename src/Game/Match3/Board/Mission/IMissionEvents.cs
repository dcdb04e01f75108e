using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// What the session, its windows and the counters hear of the running level, and what they may change.
public interface IMissionEvents
{
    /// The moves left.
    event Action<int>? OnMoveChanged;
    /// A goal's place in the level's list, and what is left of it. Also once for each goal when the level is set up.
    event Action<int, int>? OnGoalChanged;
    /// The level is over: won or not, and whether it ended because no move was possible.
    event Action<bool, bool>? OnMissionComplete;
    /// The last goal is reached; the board may still be moving.
    event Action? OnMissionGoalsDone;
    event Action? OnStartReshuffle;

    bool IsShuffling { get; }
    /// -1 before the level is set up.
    int MovesCount { get; }
    /// The last goal is reached: whatever happens now, the level is won.
    bool IsWon { get; }
    /// Moves left and bombs on the board when the last goal was reached; -1 before.
    int RemainMovesCount { get; }
    int RemainBoosterCount { get; }

    /// Play goes on with so many more moves.
    void AddMoves(int count);
    /// Bombs for the board, which find their cells themselves.
    void AddItems(IEnumerable<RebuyRewardType> types);
    /// Lost, at once: no move is possible.
    void ShowDefeat();
    /// Ends the level after a moment if the goals are reached or the moves are spent.
    void CheckMissionComplete();
    /// Whatever ended the level has been dealt with: it may end again.
    void ResetFinished();
}
