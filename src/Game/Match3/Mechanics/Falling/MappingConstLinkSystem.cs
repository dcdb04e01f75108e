using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Links each place and emitter to its neighbours as its gravity sees them: once, since neither ever changes.
public sealed class MappingConstLinkSystem : BoardSystem
{
    Query fallers = null!, exits = null!;

    protected override void Created()
    {
        RequireInit();
        fallers = Find(Match.All<PositionComponent, GravityComponent>().Any<FieldPlaceComponent, FieldEmitterComponent>());
        exits = Find<FieldPlaceComponent, PositionComponent, TelePortOutComponent>();
    }

    protected override void Update(float delta)
    {
        Enabled = false;
        foreach (var faller in fallers)
            World.Add(faller, LinksOf(faller));
        KeepLaterFrames();
        LeaveOutCircles();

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

    /// Nothing slides out of a frame into one that is played before it: what is wanted of it could not be had there any more.
    void KeepLaterFrames()
    {
        if (Board.Level.FrameScheme.Frames.Count > 1)
            foreach (var place in Find<FieldPlaceComponent, MappingBaseComponent>())
            {
                ref var links = ref World.Get<MappingBaseComponent>(place);
                var cell = CellOf(place);
                if (LeadsBack(cell, links.Diag1))
                    links.Diag1 = cell;
                if (LeadsBack(cell, links.Diag2))
                    links.Diag2 = cell;
            }
    }

    bool LeadsBack(Cell from, Cell to)
    {
        var scheme = Board.Level.FrameScheme;
        var (first, last) = (scheme.Frames.FindIndex(frame => scheme.Holds(frame, from)), scheme.Frames.FindLastIndex(frame => scheme.Holds(frame, to)));
        return last >= 0 && last < first;
    }

    /// Straight ways come first, of these the steps before the teleports; then those that slide aside without a turn.
    void LeaveOutCircles()
    {
        var places = Find<FieldPlaceComponent, MappingBaseComponent>().ToArray();
        var ways = new FallWays([.. places.Select(CellOf)]);
        foreach (var isTeleport in (bool[])[false, true])
            foreach (var place in places)
                if (World.Has<TelePortInComponent>(place) == isTeleport)
                    Check(place, ref World.Get<MappingBaseComponent>(place).Down);
        foreach (var turns in (bool[])[false, true])
            foreach (var place in places)
            {
                ref var links = ref World.Get<MappingBaseComponent>(place);
                if (Turns(place, links.Diag1) == turns)
                    Check(place, ref links.Diag1);
                if (Turns(place, links.Diag2) == turns)
                    Check(place, ref links.Diag2);
            }

        // A way that is left out names the place itself.
        void Check(Entity place, ref Cell way)
        {
            if (!ways.TryAdd(CellOf(place), way))
                way = CellOf(place);
        }
    }

    bool Turns(Entity place, Cell target) => Board.Places[target] is { IsNull: false } other && FallOf(other) != FallOf(place);

    Cell CellOf(Entity place) => World.Get<PositionComponent>(place).Position;
    Cell FallOf(Entity place) => World.Get<GravityComponent>(place).Direction;

    MappingBaseComponent LinksOf(Entity faller)
    {
        var cell = World.Get<PositionComponent>(faller).Position;
        var gravity = World.Get<GravityComponent>(faller).Direction;
        var (first, second) = DirectionsHelper.GetDiagonals(gravity);
        var links = new MappingBaseComponent { Down = cell + gravity, Diag1 = cell + first, Diag2 = cell + second };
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
