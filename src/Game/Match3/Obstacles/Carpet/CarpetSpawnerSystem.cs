using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Lays carpet where it is asked for, unless an obstacle is in the way. The new carpet shows when the item that has brought it goes.
public sealed class CarpetSpawnerSystem : BoardSystem
{
    readonly HashSet<Cell> blocked = [];
    readonly Dictionary<Cell, float> delays = [];
    HashSet<Cell> asked = [], ready = [];
    Query bare = null!, carriers = null!, blockers = null!, items = null!;

    /// Asks for carpet on a cell. It is laid in the next frame or the one after it: whoever marks the cell's item has time to do so.
    public void CreateCarpetSpawner(Cell cell) => asked.Add(cell);

    /// Lays carpet on all these cells; the items that stand there bring it.
    public void Spread(HashSet<Cell> cells)
    {
        if (cells.Count == 0)
            return;
        foreach (var item in items)
            if (cells.Contains(World.Get<PositionComponent>(item).Position))
                World.Add<CarpetComponent>(item);
        asked.UnionWith(cells);
    }

    public bool IsAskedFor(Cell cell) => asked.Contains(cell) || ready.Contains(cell);

    protected override void Created()
    {
        RequireMainLoop();
        bare = Find(Match.All<FieldPlaceComponent, AccessibleComponent>().None<CarpetComponent, CarpetBlockComponent>());
        var standing = Match.All<FieldItemComponent, AccessibleComponent, PositionComponent>();
        items = Find(standing.None<CarpetComponent, CarpetBlockComponent>());
        carriers = Find(standing.And<CarpetComponent>().None<CarpetBlockComponent>());
        blockers = Find(standing.Any<CarpetBlockerComponent, CarpetBlockComponent>());
    }

    protected override void Update(float delta)
    {
        if (ready.Count > 0)
            Lay();
        ready.Clear();
        (asked, ready) = (ready, asked);
    }

    void Lay()
    {
        FindCells(blockers, blocked);
        delays.Clear();
        foreach (var item in carriers)
        {
            var cell = World.Get<PositionComponent>(item).Position;
            delays[cell] = Sooner(delays.GetValueOrDefault(cell), DelayOf(item));
        }
        foreach (var cell in ready)
        {
            var place = Board.Places[cell];
            if (!bare.Contains(place) || blocked.Contains(cell))
                continue;
            // An item that has come here meanwhile brings nothing.
            if (delays.TryGetValue(cell, out var delay) || Board.Places.IsPlaceEmpty(place) || World.Has<FieldBlockComponent>(place))
            {
                // What an explosion is about to clear has no request of its own yet.
                var cleared = World.GetOr(place, default(CollectDelayComponent)).Timer;
                World.Add<CarpetComponent>(place);
                World.Add(place, new CarpetSpawnDelayComponent(delay > 0 ? delay : cleared));
            }
        }
    }

    float DelayOf(Entity item) => World.TryGet<CarpetSpawnDelayComponent>(item, out var delay) ? delay.Value
        : World.GetOr(item, default(CollectHandlerComponent)).Delta;

    /// 0 is no delay at all, and gives way to any other.
    static float Sooner(float one, float other) => one <= 0 ? other : other <= 0 ? one : Math.Min(one, other);
}
