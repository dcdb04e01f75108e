using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What all systems share that let new items fall in.
public abstract class EmitterSystem : BoardSystem
{
    /// An emitter with its drop table: the kinds, and how often each comes in proportion to the others.
    protected sealed record Emitter(Cell Start, Cell Direction, VisualTags[] Kinds, int[] Weights)
    {
        public Cell Target => Start + Direction;
    }

    LinearCongruentialGenerator generator = null!;
    Query allEmitters = null!;
    Emitter[]? emitters;
    WallInfoSystem walls = null!;
    float startSpeed;

    protected override void Created()
    {
        RequireMainLoop();
        generator = new LinearCongruentialGenerator(Board.Random.NewSeed());
        allEmitters = World.Query<FieldEmitterComponent, PositionComponent, GravityComponent>();
        walls = World.System<WallInfoSystem>();
    }

    protected internal override void ReadSettings() => startSpeed = Setting(M3Setting.DropDownStartSpeed);

    // The board begins as the level drew it: nothing drops in its first frame.
    protected sealed override void Update(float delta)
    {
        if (emitters == null)
            InitEmitters();
        else
            Drop(emitters);
    }

    protected void InitEmitters() => emitters = ReadEmitters();

    /// Those that this system lets drop.
    protected abstract Emitter[] ReadEmitters();

    protected abstract void Drop(Emitter[] emitters);

    /// The emitters with those rows of their tables that the query finds. An emitter without any is left out.
    protected Emitter[] ReadEmitters(Query rows)
    {
        var tables = rows.ToArray().ToLookup(row => World.Get<FieldEmitterComponent>(row).Id);
        return [.. allEmitters.ToArray()
            .Select(emitter => (Entity: emitter, Rows: tables[World.Get<FieldEmitterComponent>(emitter).Id].ToArray()))
            .Where(emitter => emitter.Rows.Length > 0)
            .Select(emitter => new Emitter(World.Get<PositionComponent>(emitter.Entity).Position, World.Get<GravityComponent>(emitter.Entity).Direction,
                [.. emitter.Rows.Select(row => World.Get<ItemSource>(row).VisualTag)],
                [.. emitter.Rows.Select(row => World.Get<WeightComponent>(row).Value)]))];
    }

    /// Whether the place before the emitter waits for an item, and nothing bars the way.
    protected bool IsOpen(Emitter emitter)
    {
        var place = Board.Places[emitter.Target];
        return Board.Places.IsPlaceEmpty(place) && !World.Has<FieldBlockComponent>(place) && !walls.WallBlocksLine(emitter.Start, emitter.Direction);
    }

    protected VisualTags GetItemToDrop(Emitter emitter) => emitter.Kinds[generator.ArrayChanceInt(emitter.Weights)];

    /// A new item, made at the emitter, sets out for its place and belongs to it from now on.
    protected void Drop(Entity item, Emitter emitter)
    {
        World.Get<PositionComponent>(item).Position = emitter.Target;
        World.Add(item, new ItemSimpleMovingComponent(emitter.Target, startSpeed));
        World.Add<ItemMovingComponent>(item);
        Board.Views[item].OnSpawn();
        Board.Places.UpdatePlaceInfo(emitter.Target, isEmpty: false);
    }
}
