using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Planes wait some frames before they ask for a target: what their explosion takes is no target any more by then.
public sealed class PlaneCleanUpSystem : BoardSystem
{
    const int Frames = 5;

    Query waiting = null!;

    protected override void Created()
    {
        RequireMainLoop();
        waiting = Require<PlaneDelayComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var plane in waiting)
            if (World.Get<PlaneDelayComponent>(plane).Value < Frames)
                World.Get<PlaneDelayComponent>(plane).Value++;
            else
                World.Remove<PlaneDelayComponent>(plane);
    }
}
