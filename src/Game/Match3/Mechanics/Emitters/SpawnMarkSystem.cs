using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Keeps a mark in the world while one more item of a limited kind may drop in.
public abstract class SpawnMarkSystem<TKind, TMark> : BoardSystem where TMark : struct
{
    Query limits = null!, onField = null!, mark = null!;
    bool started;

    protected override void Created()
    {
        limits = Require<DropLimitComponent, TKind>();
        onField = Find<PositionComponent, TKind>();
        mark = Find<TMark>();
    }

    protected override void Update(float delta)
    {
        ref var limit = ref World.Get<DropLimitComponent>(limits.First);
        if (!started)
        {
            // Those that the level begins with count.
            started = true;
            limit.RemainToSpawn = limit.Total - onField.Count;
            return;
        }
        if (limit.RemainToSpawn < 1 || onField.Count >= limit.MaxOnField)
            World.Destroy(mark);
        else if (mark.IsEmpty)
            World.Create(new TMark());
    }
}
