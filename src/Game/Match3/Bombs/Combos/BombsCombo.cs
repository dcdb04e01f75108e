namespace Cloudlift.Game.Match3;

/// Two area bombs: one that is much larger.
public sealed class BombsCombo : ComboBase<Bomb5ItemComponent, Bomb5ItemComponent>
{
    protected override void CreateCombo(in Pair pair)
    {
        World.Add<ComboBombComponent>(pair.Dragged);
        Collect(pair, new CollectHandlerComponent());
    }
}
