using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Uses a booster that is in the player's hand, while there is something left to collect.
/// <typeparam name="TBooster">the component of its kind</typeparam>
public abstract class BoosterSystem<TBooster> : BoardSystem
{
    Query booster = null!, taps = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require(Goals.Open);
        booster = Require<TBooster, BoosterActiveComponent>();
        taps = Find<ClickComponent, PositionComponent>();
    }

    /// The level is all but won, or the room all but left: the player keeps the booster.
    protected bool ComesTooLate => Goals.AreNearlyReached(Board) || Frames.IsDone(Board);

    /// The tap of this frame, if the booster takes it already.
    protected Cell? TakeTap(bool isForOthersToo = false)
    {
        var isTooEarly = CountDown();
        Cell? first = null;
        if (taps.Count > 1)
            Log.Error("Multiply click in one update");
        foreach (var tap in taps)
        {
            first ??= World.Get<PositionComponent>(tap).Position;
            if (!isForOthersToo)
                World.Destroy(tap);
        }
        if (isTooEarly || first is not { } cell)
            return null;
        if (!isForOthersToo)
            World.System<InputProcessSystem>().Answer(cell);
        if (!ComesTooLate)
            return cell;
        End(isSpent: false);
        return null;
    }

    /// The booster is spent, or goes back to the player.
    protected void End(bool isSpent)
    {
        if (isSpent)
            DiscardTutorialHelper.DiscardHint(World);
        World.Get<BoosterEventBridge>(booster.First).OnDeactivate(isSpent);
    }

    bool CountDown()
    {
        var entity = booster.First;
        if (!World.Has<BoosterDelayComponent>(entity))
            return false;
        if (--World.Get<BoosterDelayComponent>(entity).Value <= 0)
            World.Remove<BoosterDelayComponent>(entity);
        return true;
    }
}
