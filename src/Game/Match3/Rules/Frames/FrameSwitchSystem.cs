using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Goes on to the next frame. It is in play when the camera has arrived there. Vases that are left here are on their way into it.
public sealed class FrameSwitchSystem : BoardSystem
{
    Query ready = null!, vases = null!;

    protected override void Created()
    {
        RequireMainLoop();
        ready = Require<ActiveFrameComponent, TransferReadyComponent>();
        vases = Find<AccessibleComponent, DonutItemComponent, PositionComponent>();
    }

    protected override void Update(float delta)
    {
        var frame = ready.First;
        var next = ++World.Get<ActiveFrameComponent>(frame).Id;
        World.Remove<TransferReadyComponent>(frame);
        World.Add<TransferProgressComponent>(frame);
        foreach (var vase in vases)
            World.Add<TransitingComponent>(vase);
        Board.Camera.GoToFrame(next);
    }
}
