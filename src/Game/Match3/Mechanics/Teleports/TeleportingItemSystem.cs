/*
 * Grows each teleporting item by elapsed time and, once it passes full size, removes the two marks
 * that TeleportSystem set and offers the item for matching.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lets what has come out of a teleport grow to its full size, and then go on.
public sealed class TeleportingItemSystem : BoardSystem
{
    Query items = null!;
    float scaleSpeed;

    protected override void Created()
    {
        RequireMainLoop();
        items = Require<ItemTeleporting, WorldScaleComponent, PositionComponent>();
    }

    protected internal override void ReadSettings() => scaleSpeed = Setting(M3Setting.TeleportingScaleSpeed, 5);

    protected override void Update(float delta)
    {
        foreach (var item in items)
        {
            ref var scale = ref World.Get<WorldScaleComponent>(item);
            // At a speed of 5, a frame of 0.02 seconds adds 0.1. A scale of exactly 1 waits one
            // more update; anything above is cut back to 1.
            scale.Value += delta * scaleSpeed;
            if (scale.Value <= 1)
                continue;
            scale.Value = 1;
            World.Remove<ItemTeleporting>(item);
            World.Remove<ItemMovingComponent>(item);
            World.Add<ItemReadyForMatchingComponent>(item);
        }
    }
}
