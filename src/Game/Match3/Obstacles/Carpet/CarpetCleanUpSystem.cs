using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Takes the carpet from items that have no use for it any more: only what is being collected or swapped carries it on.
public sealed class CarpetCleanUpSystem : BoardSystem
{
    readonly HashSet<Cell> blocked = [];
    Query carriers = null!, blockers = null!;
    CarpetSpawnerSystem spawner = null!;

    protected override void Created()
    {
        RequireMainLoop();
        carriers = Require<CarpetComponent, PositionComponent, FieldItemComponent>();
        blockers = Find<FieldItemComponent, PositionComponent, CarpetBlockerComponent>();
        spawner = World.System<CarpetSpawnerSystem>();
    }

    protected override void Update(float delta)
    {
        FindCells(blockers, blocked);
        foreach (var item in carriers)
        {
            var cell = World.Get<PositionComponent>(item).Position;
            var isUsed = World.Has<SwipeProcessedComponent>(item) || World.Has<CollectHandlerComponent>(item) || spawner.IsAskedFor(cell);
            if (!isUsed || blocked.Contains(cell))
                World.Remove<CarpetComponent>(item);
        }
    }
}
