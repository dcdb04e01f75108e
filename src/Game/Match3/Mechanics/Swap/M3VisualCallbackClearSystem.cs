using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes away what swaps have reported, once every system has seen it.
public sealed class M3VisualCallbackClearSystem : BoardSystem
{
    Query callbacks = null!;

    protected override void Created()
    {
        RequireMainLoop();
        callbacks = Require<M3VisualCallbackComponent>();
    }

    protected override void Update(float delta) => World.Destroy(callbacks);
}
