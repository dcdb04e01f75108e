using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Rockets that start on carpet, or fly over some, lay it along the rest of their way.
public sealed class CarpetBolideSystem : BoardSystem
{
    readonly HashSet<Cell> blocked = [], passed = [];
    Query bolides = null!, blockers = null!;
    CarpetSpawnerSystem spawner = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<FieldPlaceComponent, CarpetComponent>();
        bolides = Require(Match.All<RocketBolideVisualComponent, BolideLastPosition, WorldPositionComponent>()
            .None<DestructionComponent, DestroyOnNextUpdateComponent>());
        blockers = Find<PositionComponent, CarpetBlockerComponent>();
        spawner = World.System<CarpetSpawnerSystem>();
    }

    protected override void Update(float delta)
    {
        FindCells(blockers, blocked);
        passed.Clear();
        foreach (var bolide in bolides)
            Follow(bolide);
        spawner.Spread(passed);
    }

    /// Cell by cell, however far it has come in this frame.
    void Follow(Entity bolide)
    {
        var last = World.Get<BolideLastPosition>(bolide).Position;
        if (World.Remove<JustStarted>(bolide))
            Pass(bolide, last);
        var direction = World.Get<RocketBolideVisualComponent>(bolide).Direction;
        var way = Board.Positions.GetTile(World.Get<WorldPositionComponent>(bolide).Value) - last;
        // It is seen leaving from the rocket itself, one cell behind its first.
        for (var steps = way.X * direction.X + way.Y * direction.Y; steps > 0; steps--)
            Pass(bolide, last += direction);
        World.Get<BolideLastPosition>(bolide).Position = last;
    }

    void Pass(Entity bolide, Cell cell)
    {
        if (World.Has<CarpetComponent>(bolide))
            passed.Add(cell);
        else if (Board.Places.HasCarpet(cell) && !blocked.Contains(cell))
            World.Add<CarpetComponent>(bolide);
    }
}
