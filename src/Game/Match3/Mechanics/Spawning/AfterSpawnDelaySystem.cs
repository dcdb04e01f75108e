using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// Ends the time in which a new item is spared.
public sealed class AfterSpawnDelaySystem : BoardSystem
{
    Query spared = null!;

    protected override void Created()
    {
        RequireMainLoop();
        spared = Require<PositionComponent, AfterSpawnDelayComponent>();
    }

    protected override void Update(float delta)
    {
        // Its seconds are shorter than the clock's: the rules step more often than that.
        foreach (var item in spared)
            if ((World.Get<AfterSpawnDelayComponent>(item).Value -= GameTime.FixedStep) <= 0)
                World.Remove<AfterSpawnDelayComponent>(item);
    }
}
