/*
 * Gathers the cells of all explosions that carry carpet or are centred on it, and hands them to
 * CarpetSpawnerSystem in one go. Created prepares one query per bomb area, so each record found is
 * spread with the shape of its own kind.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// An explosion on carpet, or one that has brought some, spreads it over its whole area.
public sealed class CarpetExplodeSystem : BoardSystem
{
    static readonly Match Explosions = Match.All<PositionComponent, ActionComponent, ExplosionComponent>();

    readonly HashSet<Cell> blocked = [], covered = [];
    (BombArea Area, Query Records)[] explosions = [];
    Query blockers = null!;
    CarpetSpawnerSystem spawner = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require(Explosions);
        explosions = [.. BombAreaHelper.CaseDictionary.Select(explosion => (explosion.Area, Find(Explosions.And(explosion.Kind))))];
        // A blocker on the centre stops that explosion's whole spread. Blocked cells elsewhere in
        // the area are still passed on to Spread.
        blockers = Find(Match.All<PositionComponent, AccessibleComponent>().Any<CarpetBlockerComponent, CarpetBlockComponent>());
        spawner = World.System<CarpetSpawnerSystem>();
    }

    protected override void Update(float delta)
    {
        // The set is kept between updates, so without this the cells of earlier explosions would
        // be spread again. Overlapping areas add a shared cell once.
        covered.Clear();
        FindCells(blockers, blocked);
        foreach (var (area, records) in explosions)
            foreach (var record in records)
                if (World.Get<PositionComponent>(record).Position is var centre && !blocked.Contains(centre)
                    && (World.Has<CarpetComponent>(record) || Board.Places.HasCarpet(centre)))
                    foreach (var (offset, _) in area.Cells)
                        covered.Add(centre + offset);
        spawner.Spread(covered);
    }
}
