using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Links empty places to the items right above and beside them, also where no emitter leads.
public sealed class MappingDistantMarkSystem : FallLinkSystem
{
    Query sources = null!;

    protected override void Created()
    {
        base.Created();
        sources = Find(Match.All<FieldPlaceComponent, PositionComponent, MappingBaseComponent>().None<MappingBlockerComponent, FieldPlaceEmptyComponent>());
    }

    protected override void Update(float delta)
    {
        foreach (var source in sources)
        {
            var from = World.Get<PositionComponent>(source).Position;
            var links = World.Get<MappingBaseComponent>(source);
            Link(source, from, links.Diag1);
            Link(source, from, links.Diag2);
            Link(source, from, links.Down);
        }
    }

    void Link(Entity source, Cell from, Cell to)
    {
        var type = WayInto(source, from, to);
        if (type == DirectionType.None || type < LinkOf(Board.Places[to]))
            return;
        if (type == DirectionType.Diagonal && AboveSlides(source))
            return;
        World.Add(Board.Places[to], new MappingMoveComponent(from, type));
    }

    DirectionType WayInto(Entity source, Cell from, Cell to)
    {
        var target = Board.Places[to];
        return target.IsNull || HoldsItem(target) || IsBlocked(target) ? DirectionType.None : FreeWay(source, from, to);
    }

    /// An item slides aside only if the one above it can't: columns empty from the top.
    bool AboveSlides(Entity source)
    {
        if (World.Get<MappingBaseComponent>(source).Up is not { } above || Board.Places[above] is not { IsNull: false } place)
            return false;
        if (IsBlocked(place) || !HoldsItem(place))
            return false;
        var links = World.Get<MappingBaseComponent>(place);
        return WayInto(place, above, links.Diag1) == DirectionType.Diagonal || WayInto(place, above, links.Diag2) == DirectionType.Diagonal;
    }
}
