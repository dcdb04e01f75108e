using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Shows and sounds the explosions that go with an item on their cell. The item's own end isn't shown beside them.
public sealed class RunExplodeAnimationSystem : BoardSystem
{
    (ComponentType Kind, Query Records)[] explosions = [];
    Query collected = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<ExplosionComponent>();
        explosions = [.. M3AnimationHelper.ExplodeAnimated.Select(kind =>
            (kind, Find(Match.All<ExplosionComponent, PositionComponent, WorldPositionComponent>().And(kind).None<ItemAnimated>())))];
        collected = Find(Match.All<FieldItemComponent, CollectHandlerComponent, PositionComponent>().None<ItemAnimated>());
    }

    protected override void Update(float delta)
    {
        foreach (var (kind, records) in explosions)
            foreach (var record in records)
                // Of several on one cell each is shown: the marks come when all have been looked at.
                if (MarkCell(World.Get<PositionComponent>(record).Position, out var isVertical))
                {
                    var layer = kind == ComponentType.Of<RocketExplodedComponent>() && isVertical ? 1 : 0;
                    Board.Views.Effects.RunAnimation(new(new(kind, layer), World.Get<WorldPositionComponent>(record).Value));
                    AfterUpdate.Add<ItemAnimated>(record);
                    if (ExplosionSheets.Sounds.TryGetValue(kind, out var sound))
                        Sounds.Invoke(sound);
                    else
                        Sounds.DispatchEventByComponent(Board.Kinds, kind);
                }
                else if (kind == ComponentType.Of<PointBombComponent>())
                    AfterUpdate.Add<ItemAnimated>(record);
    }

    bool MarkCell(Cell cell, out bool isVertical)
    {
        var any = isVertical = false;
        foreach (var item in collected)
            if (World.Get<PositionComponent>(item).Position == cell)
            {
                // A bomb that still waits to go off will show that itself.
                if (!World.Has<BombTypeComponent>(item) || World.Has<ExplosionCreatedComponent>(item))
                    AfterUpdate.Add<ItemAnimated>(item);
                any = true;
                isVertical |= World.Has<VRocketComponent>(item);
            }
        return any;
    }
}
