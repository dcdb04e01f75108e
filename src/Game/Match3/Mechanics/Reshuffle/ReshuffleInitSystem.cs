namespace Cloudlift.Game.Match3;

/// Notes how often the board may be mixed before a level without moves is lost.
public sealed class ReshuffleInitSystem : BoardInitSystem<ReshuffleInitedComponent>
{
    protected override void Build() => World.Create(new ReshuffleAttemptComponent(Board.MaxReshuffles, Board.MaxReshuffles));
}
