using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Colour bombs that were swapped with another bomb: all that the system before has left.
public sealed class RainbowMarkComboSystem() : RainbowMarkBaseSystem(Match.Everything)
{
    protected override void Marked(Entity item) => World.Add<IsCollectedByRainbowCombo>(item);

    /// Then the other bomb goes off as if it were alone.
    protected override void NothingMarked(int id)
    {
        if (StartOf(id) is not { IsNull: false } start)
            return;
        var partner = World.Get<RainbowAnimationStartComponent>(start).Partner;
        World.Destroy(start);
        World.Remove<RainbowMarkBombComponent>(partner);
        World.Remove<ComboComponent>(partner);
        World.Add(partner, Board.CollectDelays.WithShortDelay);
    }
}
