using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Follows the ways from the emitters down through the whole board and links each place to the one that feeds it.
/// So an empty place waits for what falls straight into it, even if that is still far above.
public sealed class MappingMarkSystem : FallLinkSystem
{
    Query linked = null!, emitters = null!;

    protected override void Created()
    {
        base.Created();
        linked = Find<MappingMoveComponent>();
        emitters = Find<FieldEmitterComponent, PositionComponent, MappingBaseComponent>();
    }

    protected override void Update(float delta)
    {
        World.Remove<MappingMoveComponent>(linked);
        foreach (var emitter in emitters)
            Link(emitter, World.Get<PositionComponent>(emitter).Position, World.Get<MappingBaseComponent>(emitter).Down);
    }

    // Each place is walked through twice at most: only a stronger link replaces one that is there.
    void Link(Entity source, Cell from, Cell to)
    {
        var target = Board.Places[to];
        if (target.IsNull || IsBlocked(source) || IsBlocked(target))
            return;
        var type = FreeWay(source, from, to);
        if (type == DirectionType.Diagonal && !HoldsItem(source) || type <= LinkOf(target))
            return;
        World.Add(target, new MappingMoveComponent(from, type));

        var next = World.Get<MappingBaseComponent>(target);
        Link(target, to, next.Diag1);
        Link(target, to, next.Diag2);
        Link(target, to, next.Down);
    }
}
