using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes the hint back when the player acts, or after a while. On a board that goes on resting it will be found again.
public sealed class DiscardHintSystem : BoardSystem
{
    const float DefaultHintDuration = 5;

    Query active = null!, countdown = null!, hinted = null!, needMoveCheck = null!, attempts = null!;
    float hintShowDelay, hintDuration;

    protected override void Created()
    {
        Require<HasMoveComponent>();
        active = Find<ActiveComponent>();
        countdown = Find<HintCountdownComponent>();
        hinted = Find(Match.All<FieldItemComponent, HasMoveComponent>().None<CollectHandlerComponent>());
        needMoveCheck = Find<NeedMoveCheck>();
        attempts = Find<ReshuffleAttemptComponent>();
    }

    protected internal override void ReadSettings()
    {
        hintShowDelay = Setting(M3Setting.HintIdleTime);
        hintDuration = Setting(M3Setting.HintDuration, DefaultHintDuration);
    }

    protected override void Update(float delta)
    {
        if (active.IsEmpty && !IsOver())
            return;
        World.Destroy(countdown);
        World.Destroy(needMoveCheck);
        foreach (var item in hinted)
        {
            World.Remove<HasMoveComponent>(item);
            if (World.Remove<HintShownComponent>(item))
                Board.Views[item].OnIdle();
        }
        // There was a move, so the board may be mixed as often as at the start.
        foreach (var entity in attempts)
            World.Get<ReshuffleAttemptComponent>(entity).Renew();
    }

    bool IsOver()
    {
        foreach (var entity in countdown)
            if (World.Get<HintCountdownComponent>(entity).TimeUntilHint > hintShowDelay + hintDuration)
                return true;
        return false;
    }
}
