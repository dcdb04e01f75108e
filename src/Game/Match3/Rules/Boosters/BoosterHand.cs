using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// The player's hand: it holds one booster at a time, and puts it away when the board is mixed or the level is over.
public sealed class BoosterHand
{
    readonly Board board;
    BoosterEventBridge? bridge;

    public BoosterHand(Board board)
    {
        this.board = board;
        board.Mission.OnMissionComplete += (_, _) => PutAway();
        board.Mission.OnStartReshuffle += PutAway;
        board.Mission.OnMissionGoalsDone += PutAway;
    }

    /// The board is done with the booster. True: it was used, and has to be paid.
    public event Action<BoosterType, bool>? Ended;

    /// What it holds.
    public BoosterType? Booster { get; private set; }

    /// Boosters help with moves that are still to come. Before the first one they would hit what is just being unpacked.
    public bool IsAllowed => board.Mission is { MovesCount: > 0, IsShuffling: false, IsWon: false } && board.World.System<TouchControlSystem>().InputEnabled
        && !Goals.AreNearlyReached(board);

    /// For the player's next tap or swipe. False when it isn't one for the board.
    public bool Take(BoosterType booster)
    {
        if (Booster != null || !IsAllowed || !BoosterHelper.BoosterDictionary.TryGetValue(booster, out var kind))
            return false;
        Booster = booster;
        bridge = new(board, kind, isSpent =>
        {
            Booster = null;
            Ended?.Invoke(booster, isSpent);
        });
        return true;
    }

    public void PutAway() => bridge?.OnDeactivate(spent: false);
}
