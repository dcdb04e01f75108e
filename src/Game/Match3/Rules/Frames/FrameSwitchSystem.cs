using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Goes on to the next frame. It is in play when the camera has arrived there.
public sealed class FrameSwitchSystem : BoardSystem
{
    Query ready = null!;

    protected override void Created()
    {
        RequireMainLoop();
        ready = Require<ActiveFrameComponent, TransferReadyComponent>();
    }

    protected override void Update(float delta)
    {
        var frame = ready.First;
        var next = ++World.Get<ActiveFrameComponent>(frame).Id;
        World.Remove<TransferReadyComponent>(frame);
        World.Add<TransferProgressComponent>(frame);
        Board.Camera.GoToFrame(next);
    }
}
