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
        // Another bomb may have taken it.
        if (!World.Exists(partner))
            return;
        World.Remove<RainbowMarkBombComponent>(partner);
        World.Remove<ComboComponent>(partner);
        World.Add(partner, Board.CollectDelays.WithShortDelay);

        // Of two bombs only the dragged one has moved: the other one goes off where it is seen, not where it was to go.
        ref var cell = ref World.Get<PositionComponent>(partner);
        var seen = Board.Positions.GetTile(World.Get<WorldPositionComponent>(partner).Value);
        if (cell.Position == seen)
            return;
        Board.Places.UpdatePlaceInfo(cell.Position, isEmpty: true);
        cell.Position = seen;
    }
}
