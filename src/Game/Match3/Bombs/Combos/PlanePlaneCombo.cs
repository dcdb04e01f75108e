/*
 * Turns two swapped planes into one burst around their cell and three new planes, each loaded with
 * a point bomb.
 */
namespace Cloudlift.Game.Match3;

/// Two planes: three take off.
public sealed class PlanePlaneCombo : ComboBase<PlaneComponent, PlaneComponent>
{
    const int PlanesToSpawn = 3;

    protected override void CreateCombo(in Pair pair)
    {
        // Only the dragged plane is marked, so the pair makes one burst.
        World.Add<PlaneComboExplodedComponent>(pair.Dragged);
        Collect(pair, Board.CollectDelays.WithShortDelay);
        for (var i = 0; i < PlanesToSpawn; i++)
            PlaneHelper.BolideIniter(Board, pair.Cell, VisualTags.PointBomb, pair.HasCarpet);
        Sounds.Invoke(M3SoundEvent.BoomerangStart);
    }
}
