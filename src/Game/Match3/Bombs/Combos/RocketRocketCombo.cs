/*
 * Starts four rocket spawners from the swap cell under one source and has both rockets collected.
 */
namespace Cloudlift.Game.Match3;

/// Two rockets: row and column, with two pairs of bolides each.
public sealed class RocketRocketCombo : ComboBase<RocketComponent, RocketComponent>
{
    const float Delay = 0.05f;

    /// <summary>
    /// A spawner fires both ways along its direction, so Up and Down both serve the column, Right
    /// and Left the row.
    /// </summary>
    static readonly Cell[] Directions = [Cell.Up, Cell.Right, Cell.Down, Cell.Left];

    protected override void CreateCombo(in Pair pair)
    {
        Collect(pair, Board.CollectDelays.WithShortDelay);
        var source = SplitDamage.IncrementSourceId();
        foreach (var direction in Directions)
            CreateBolides(pair.Cell, direction, Delay, source, pair.HasCarpet);
        Sounds.Invoke(M3SoundEvent.CollectRocket);
    }
}
