using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes explosion records away once they have been shown, or when nobody has shown them in a whole frame.
/// Records with a delay belong to whoever counts it.
public sealed class ExplodeActionCleanupSystem : BoardSystem
{
    struct SeenComponent;

    Query records = null!;

    protected override void Created()
    {
        RequireMainLoop();
        records = Require(Match.All<ActionComponent, ExplosionComponent, PositionComponent>().None<ActionDelayComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var record in records)
            if (World.Has<ItemAnimated>(record) || World.Has<SeenComponent>(record))
                World.Destroy(record);
            else
                World.Add<SeenComponent>(record);
    }
}
