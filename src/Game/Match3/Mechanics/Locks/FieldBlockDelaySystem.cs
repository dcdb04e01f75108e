using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Counts the locks down and ends them.
public sealed class FieldBlockDelaySystem : BoardSystem
{
    /// What crossed the place still has to be seen to leave it. Granted once a lock, however often it is prolonged.
    const float ExtraFreeze = 0.1f;

    Query locked = null!;

    protected override void Created()
    {
        RequireMainLoop();
        locked = Require<FieldBlockComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var place in locked)
        {
            ref var hold = ref World.Get<FieldBlockComponent>(place);
            hold.Delay -= delta;
            if (hold.Delay > 0)
                continue;
            if (hold.IsFirstIteration)
            {
                hold.IsFirstIteration = false;
                hold.Delay += ExtraFreeze;
            }
            else
                World.Remove<FieldBlockComponent>(place);
        }
    }
}
