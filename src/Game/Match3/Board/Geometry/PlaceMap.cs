using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The place on each cell, found without walking all of them.
public sealed class PlaceMap
{
    readonly World world;
    readonly Query places;
    Entity[] cells = [];
    Cell min;
    int width, height;
    int seen = -1;

    internal PlaceMap(World world)
    {
        this.world = world;
        places = world.Query<FieldPlaceComponent, PositionComponent>();
    }

    /// The null entity where the board has no place.
    public Entity this[Cell cell]
    {
        get
        {
            if (seen != places.Version)
                Rebuild();
            var (x, y) = (cell.X - min.X, cell.Y - min.Y);
            return (uint)x < (uint)width && (uint)y < (uint)height ? cells[y * width + x] : Entity.Null;
        }
    }

    public bool Contains(Cell cell) => !this[cell].IsNull;

    public bool HasCarpet(Cell cell) => world.Has<CarpetComponent>(this[cell]);

    // ---- The empty mark

    public bool IsPlaceEmpty(Entity place) => world.Has<FieldPlaceEmptyComponent>(place);

    /// True when there is a place and no item stands on it or is on its way to it.
    public bool IsPlaceEmpty(Cell cell) => IsPlaceEmpty(this[cell]);

    public void UpdatePlaceInfo(Entity place, bool isEmpty)
    {
        if (isEmpty)
            world.Add(place, ComponentType.Of<FieldPlaceEmptyComponent>());
        else
            world.Remove<FieldPlaceEmptyComponent>(place);
    }

    public void UpdatePlaceInfo(Cell cell, bool isEmpty) => UpdatePlaceInfo(this[cell], isEmpty);

    // Places come and go with the level only, so this runs once or twice a level.
    void Rebuild()
    {
        seen = places.Version;
        if (places.IsEmpty)
        {
            (width, height) = (0, 0);
            return;
        }
        var (low, high) = (new Cell(int.MaxValue, int.MaxValue), new Cell(int.MinValue, int.MinValue));
        foreach (var place in places)
        {
            var cell = world.Get<PositionComponent>(place).Position;
            low = new(Math.Min(low.X, cell.X), Math.Min(low.Y, cell.Y));
            high = new(Math.Max(high.X, cell.X), Math.Max(high.Y, cell.Y));
        }
        (min, width, height) = (low, high.X - low.X + 1, high.Y - low.Y + 1);
        cells = new Entity[width * height];
        foreach (var place in places)
        {
            var cell = world.Get<PositionComponent>(place).Position - min;
            if (cells[cell.Y * width + cell.X].IsNull)
                cells[cell.Y * width + cell.X] = place;
        }
    }
}
