/*
 * Creates one hint entity per emitter on the first update, then marks resting glows idle so that
 * GravityHintMoveSystem can send them off. The waiting time lives in the single
 * GravityHintDelayComponent, which is shared: it grows here, while GravityHintMoveSystem and
 * GravityHintResetSystem set it back to 0 when glows go home.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Puts a glow below each emitter, and sends all of them off: at once the first time, later after three seconds of rest.
public sealed class GravityHintDeploySystem : BoardSystem
{
    const float HintsDelay = 3;

    Query emitters = null!, resting = null!;
    bool deployed;

    protected override void Created()
    {
        RequireMainLoop();
        Require<GravityLevelComponent>();
        Require<IdleComponent>();
        emitters = Find<FieldEmitterComponent, PositionComponent, GravityComponent>();
        resting = Find(Match.All<GravityHintComponent>().None<GravityHintActiveComponent, GravityHintAwaitComponent>());
        World.Create(new GravityHintDelayComponent());
    }

    protected override void Update(float delta)
    {
        ref var delay = ref World.Single<GravityHintDelayComponent>();
        delay.Delay += delta;
        // The first update skips the delay check. Later, counted from 0 in updates of 0.5 seconds,
        // the sixth gets through, because 3 is no longer below HintsDelay.
        if (!deployed)
        {
            deployed = true;
            foreach (var emitter in emitters)
                Deploy(World.Get<PositionComponent>(emitter).Position + World.Get<GravityComponent>(emitter).Direction);
        }
        else if (delay.Delay < HintsDelay)
            return;
        foreach (var hint in resting)
            World.Add<GravityHintIdleComponent>(hint);
    }

    void Deploy(Cell start)
    {
        // The start cell is kept twice: PositionComponent moves on with each stretch,
        // GravityHintComponent remembers where home is.
        var hint = World.Create(new GravityHintComponent(start), new PositionComponent(start));
        // The entity has to exist first, since the bolide marks it on arrival and ends when it is
        // gone.
        World.Add(hint, Board.Flights.CreateGravityBolide(hint, Board.Positions.GetCellCenterPosition(start, 0)));
    }
}
