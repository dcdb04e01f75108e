using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// An explosion on carpet, or one that has brought some, spreads it over its whole area.
public sealed class CarpetExplodeSystem : BoardSystem
{
    readonly HashSet<Cell> blocked = [], area = [];
    Query explosions = null!, blockers = null!;
    CarpetSpawnerSystem spawner = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<CarpetComponent>();
        explosions = Require<PositionComponent, ActionComponent, ExplosionComponent>();
        blockers = Find(Match.All<PositionComponent, AccessibleComponent>().Any<CarpetBlockerComponent, CarpetBlockComponent>());
        spawner = World.System<CarpetSpawnerSystem>();
    }

    protected override void Update(float delta)
    {
        blocked.Clear();
        area.Clear();
        foreach (var blocker in blockers)
            blocked.Add(World.Get<PositionComponent>(blocker).Position);
        foreach (var explosion in explosions)
        {
            var centre = World.Get<PositionComponent>(explosion).Position;
            if (!blocked.Contains(centre) && (World.Has<CarpetComponent>(explosion) || Board.Places.HasCarpet(centre)))
                AddArea(explosion, centre);
        }
        spawner.Spread(area);
    }

    void AddArea(Entity explosion, Cell centre)
    {
        foreach (var (kind, reach) in BombAreaHelper.CaseDictionary)
            if (World.Has(explosion, kind))
                foreach (var (offset, _) in reach.Cells)
                    area.Add(centre + offset);
    }
}
