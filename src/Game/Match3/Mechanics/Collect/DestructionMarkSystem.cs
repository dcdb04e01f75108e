using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What was marked in this frame goes in the next: until then every system has seen it.
public sealed class DestructionMarkSystem : BoardSystem
{
    Query marked = null!;

    protected override void Created()
    {
        RequireMainLoop();
        marked = Require<DestroyOnNextUpdateComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var entity in marked)
        {
            World.Remove<DestroyOnNextUpdateComponent>(entity);
            World.Add<DestructionComponent>(entity);
        }
    }
}
