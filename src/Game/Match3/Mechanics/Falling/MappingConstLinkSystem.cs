using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Links each place and emitter to its neighbours as its gravity sees them: once, since neither ever changes.
public sealed class MappingConstLinkSystem : BoardSystem
{
    Query fallers = null!, exits = null!;

    protected override void Created()
    {
        RequireMainLoop();
        fallers = Find(Match.All<PositionComponent, GravityComponent>().Any<FieldPlaceComponent, FieldEmitterComponent>());
        exits = Find<FieldPlaceComponent, PositionComponent, TelePortOutComponent>();
    }

    protected override void Update(float delta)
    {
        Enabled = false;
        foreach (var faller in fallers)
            World.Add(faller, LinksOf(faller));

        // What leaves an exit has not come from the place above the next one.
        foreach (var faller in fallers)
            if (!World.Has<TelePortOutComponent>(faller))
            {
                var cell = World.Get<PositionComponent>(faller).Position;
                var below = Board.Places[cell + World.Get<GravityComponent>(faller).Direction];
                if (World.Has<MappingBaseComponent>(below))
                    World.Get<MappingBaseComponent>(below).Up = cell;
            }
    }

    MappingBaseComponent LinksOf(Entity faller)
    {
        var cell = World.Get<PositionComponent>(faller).Position;
        var gravity = World.Get<GravityComponent>(faller).Direction;
        var (first, second) = DirectionsHelper.GetDiagonals(gravity);
        var links = new MappingBaseComponent(null, cell + gravity, cell + first, cell + second);
        return ExitOf(faller) is { } exit ? links with { Up = cell, Down = exit } : links;
    }

    /// Where the teleport that begins on a place ends.
    Cell? ExitOf(Entity place)
    {
        if (World.TryGet<TelePortInComponent>(place, out var entrance))
            foreach (var exit in exits)
                if (World.Get<TelePortOutComponent>(exit).TeleportId == entrance.TeleportId)
                    return World.Get<PositionComponent>(exit).Position;
        return null;
    }
}
