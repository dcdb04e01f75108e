/*
 * Sends rockets through the three rows and three columns around the swap cell, with separate
 * delays for rows and columns, and then has both bombs collected.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A rocket and an area bomb: three rows, then three columns.
public sealed class RocketBombCombo : ComboBase<RocketComponent, Bomb5ItemComponent>
{
    float rowDelay, columnDelay;

    protected internal override void ReadSettings()
    {
        rowDelay = Setting(M3Setting.DelayHorizontalSpawn);
        columnDelay = Setting(M3Setting.DelayVerticalSpawn);
    }

    protected override void CreateCombo(in Pair pair)
    {
        // Shared by all six spawners, so that their hits count as one bomb's.
        var source = SplitDamage.IncrementSourceId();
        // From cell (4, 4) the rows start at (4, 3), (4, 4) and (4, 5). At the edge a start may
        // lie beside the board, which CreateBolides allows.
        for (var row = -1; row <= 1; row++)
            CreateBolides(pair.Cell + Cell.Up * row, Cell.Right, rowDelay, source, pair.HasCarpet);
        for (var column = -1; column <= 1; column++)
            CreateBolides(pair.Cell + Cell.Right * column, Cell.Up, columnDelay, source, pair.HasCarpet);
        BombHelper.CreateExplosion(World, ComponentType.Of<BombRocketExplosionComponent>(), pair.Cell, Board.Positions.GetCellCenterPosition(pair.Cell, 0));
        Sounds.Invoke(M3SoundEvent.ComboBombRocket);
        Collect(pair, Board.CollectDelays.WithShortDelay);
    }
}
