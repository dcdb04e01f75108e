using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What follows a victory on the board: the moves that are left become bombs, then all bombs go off.
/// Whoever leads the level lets it proceed in each frame.
public sealed class EndBonus
{
    const int PriceOfMove = 3;

    /// Those that have been set off too: they pay when they are gone.
    static readonly Match Bombs = Match.All<BombTypeComponent, PositionComponent, FieldItemComponent, AccessibleComponent>()
        .None<ABRainbowIgnoreComponent, SwipeToComponent, FreezeFieldForBolideComponent, SpawnBlockComponent>();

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

    /// The stars for whoever doesn't wait: as if all bombs and moves that are left had gone off and all energy had reached the bar,
    /// and never fewer than there are. As long as the bar pays boosters, only those of the moves are certain.
    public static int CalcSkipReward(Board board)
    {
        var bar = board.World.System<ABRewardCalculateSystem>();
        if (!bar.IsActive)
            return 0;
        var moves = Math.Max(0, board.Mission.MovesCount) + board.World.System<MovesToBombsConversionSystem>().MovesUnderway;
        float energy = PriceOfMove * moves;
        if (board.World.Query<FinishStateComponent>().IsEmpty)
            return Math.Min((int)(energy / bar.AmountEnergy), ABRewardCalculateSystem.MaxBonusStars);
        energy += bar.CountEnergy;
        foreach (var bomb in board.World.Query(Bombs))
            energy += AccumBonusHelper.GetPriceTag(board.World.Get<BombTypeComponent>(bomb).Kind);
        foreach (var point in board.World.Query<ABItemPreparedComponent>())
            energy += board.World.Get<ABItemPreparedComponent>(point).Energy;
        return Math.Clamp(bar.Stars + (int)(energy / bar.AmountEnergy), bar.Stars, ABRewardCalculateSystem.MaxBonusStars);
    }
}
