using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What follows a victory on the board: the moves that are left become bombs, then all bombs go off.
/// Whoever leads the level lets it proceed in each frame.
public sealed class EndBonus
{
    readonly Board board;
    readonly Query conversion, activation;
    bool isActivated;

    public EndBonus(Board board)
    {
        this.board = board;
        conversion = board.World.Query<MovesToBombsComponent>();
        activation = board.World.Query<BombAutoActivationComponent>();
        board.World.Create(new MovesToBombsComponent(board.Mission.MovesCount));
    }

    /// No bomb is left, and all energy has been counted.
    public bool IsOver { get; private set; }

    /// True once it is over.
    public bool Proceed()
    {
        if (!conversion.IsEmpty)
            return false;
        if (!isActivated)
        {
            isActivated = true;
            board.World.Create(new BombAutoActivationComponent());
            board.World.Create(new NeedDropChangeComponent());
        }
        return IsOver = activation.IsEmpty && board.World.System<ABRewardCalculateSystem>().IsComplete;
    }
}
