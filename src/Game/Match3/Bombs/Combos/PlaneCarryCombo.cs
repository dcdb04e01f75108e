using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A plane and a bomb that it can carry: the cells around explode, and the plane drops the bomb on its target.
public abstract class PlaneCarryCombo<TBomb> : ComboBase<PlaneComponent, TBomb>
{
    protected abstract VisualTags Load(Entity bomb);

    protected override void CreateCombo(in Pair pair)
    {
        World.Add<PlaneExplodedComponent>(pair.Dragged);
        Collect(pair, Board.CollectDelays.WithShortDelay);
        PlaneHelper.BolideIniter(Board, pair.Cell, Load(pair.Another), pair.HasCarpet);
        Sounds.Invoke(M3SoundEvent.BoomerangStart);
    }
}
