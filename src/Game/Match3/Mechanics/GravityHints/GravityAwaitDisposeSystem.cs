/*
 * Works as a barrier between two stretches: GravityBolide adds GravityHintAwaitComponent on
 * arrival, and once no glow is still travelling, the arrived ones become idle again, which is the
 * state GravityHintMoveSystem picks up.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets the glows go on when the last of them has arrived.
public sealed class GravityAwaitDisposeSystem : BoardSystem
{
    Query arrived = null!, moving = null!;

    protected override void Created()
    {
        arrived = Require<GravityHintAwaitComponent>();
        // An arrived glow keeps its active mark beside the await mark, so with two of three glows
        // there, one still matches and holds the others back.
        moving = Find(Match.All<GravityHintActiveComponent>().None<GravityHintAwaitComponent>());
    }

    protected override void Update(float delta)
    {
        if (!moving.IsEmpty)
            return;
        foreach (var hint in arrived)
        {
            World.Add<GravityHintIdleComponent>(hint);
            World.Remove<GravityHintActiveComponent>(hint);
            World.Remove<GravityHintAwaitComponent>(hint);
        }
    }
}
