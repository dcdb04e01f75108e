namespace Cloudlift.Game.Match3;

/// A colour bomb and any other bomb: the items of a colour turn into bombs of that kind. The steps in Bombs/Rainbow do it,
/// as soon as the colour bomb is collected.
public sealed class RainbowBombCombo : ComboBase<RainbowBombComponent, BombTypeComponent>
{
    protected override bool CleansSources => false;

    protected override void CreateCombo(in Pair pair)
    {
        var (bomb, partner) = (pair.One, pair.Another);
        World.Add<RainbowMarkBombComponent>(bomb);
        World.Add<RainbowMarkBombComponent>(partner);
        if (pair.HasCarpet)
            World.Add<CarpetComponent>(bomb);
        World.Add(bomb, Board.CollectDelays.WithShortDelay);

        var swipe = World.Get<SwipeToComponent>(bomb);
        World.Create(new RainbowAnimationStartComponent(
            Board.Positions.GetCellCenterPosition(pair.Cell, 0), IsCombo: true, VisualTags.None, World.Get<RainbowBombComponent>(bomb).Id)
        {
            Held = (swipe.StartPosition, swipe.TargetPosition),
            Partner = partner,
        });
    }
}
