/*
 * Asks CarpetSpawnerSystem for carpet under each accessible item that carries some and is not held
 * back by CarpetBlockComponent. Cells that have carpet already are passed over, so an item that
 * stays put does not keep asking.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Items that bring carpet lay it where they stand.
public sealed class CarpetBombSystem : BoardSystem
{
    Query carriers = null!;
    CarpetSpawnerSystem spawner = null!;

    protected override void Created()
    {
        RequireMainLoop();
        carriers = Require(Match.All<CarpetComponent, FieldItemComponent, AccessibleComponent, PositionComponent>().None<CarpetBlockComponent>());
        spawner = World.System<CarpetSpawnerSystem>();
    }

    protected override void Update(float delta)
    {
        foreach (var item in carriers)
            if (World.Get<PositionComponent>(item).Position is var cell && !Board.Places.HasCarpet(cell))
                spawner.CreateCarpetSpawner(cell);
    }
}
