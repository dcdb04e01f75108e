using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What the bonus bar gets for what.
public static class AccumBonusHelper
{
    const int PriceOfMove = 3;

    /// Those that have been set off too: they pay when they are gone.
    static readonly Match Bombs = Match.All<BombTypeComponent, PositionComponent, FieldItemComponent, AccessibleComponent>()
        .None<ABRainbowIgnoreComponent, SwipeToComponent, FreezeFieldForBolideComponent, SpawnBlockComponent>();

    /// The energy of a bomb.
    public static float GetPriceTag(VisualTags bomb) => bomb switch
    {
        VisualTags.RocketHorizontal or VisualTags.RocketVertical => 2,
        VisualTags.Boomerang => 3,
        VisualTags.Bomb => 4,
        VisualTags.Rainbow => 6,
        _ => 0,
    };

    /// The stars for whoever doesn't wait: as if all bombs and moves that are left had gone off and all energy had reached the bar,
    /// and never fewer than there are.
    public static int CalcSkipReward(Board board)
    {
        var bar = board.World.System<ABRewardCalculateSystem>();
        if (!bar.IsActive)
            return 0;
        var moves = Math.Max(0, board.Mission.MovesCount) + board.World.System<MovesToBombsConversionSystem>().MovesUnderway;
        var energy = bar.CountEnergy + PriceOfMove * moves;
        foreach (var bomb in board.World.Query(Bombs))
            energy += GetPriceTag(board.World.Get<BombTypeComponent>(bomb).Kind);
        foreach (var point in board.World.Query<ABItemPreparedComponent>())
            energy += board.World.Get<ABItemPreparedComponent>(point).Energy;
        return Math.Clamp(bar.Stars + (int)(energy / bar.AmountEnergy), bar.Stars, ABRewardCalculateSystem.MaxBonusStars);
    }
}
