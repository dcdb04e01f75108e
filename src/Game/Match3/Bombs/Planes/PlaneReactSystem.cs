using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A plane that has arrived drops its bomb on its mark, and lets go of the cell.
public sealed class PlaneReactSystem : BoardSystem
{
    // What lies on the cell goes right after the bomb.
    const float CollectDelay = 0.05f;

    Query arrived = null!, marks = null!;
    SplitDamageDisposeSystem splitDamage = null!;

    protected override void Created()
    {
        RequireMainLoop();
        arrived = Require<PlaneReactComponent, PlaneTargetComponent, ItemSource>();
        marks = Find<PlaneMarkComponent, PositionComponent, FieldItemComponent>();
        splitDamage = World.System<SplitDamageDisposeSystem>();
    }

    protected override void Update(float delta)
    {
        foreach (var plane in arrived)
        {
            var cell = World.Get<PlaneTargetComponent>(plane).Target;
            if (TakeMark(cell))
                AddBomb(cell, World.Get<ItemSource>(plane).VisualTag, World.Has<CarpetComponent>(plane));
            Release(Board.Places[cell]);
            World.Destroy(plane);
        }
    }

    /// One for each plane: another one may still be on its way to the same cell.
    bool TakeMark(Cell cell)
    {
        foreach (var mark in marks)
            if (World.Get<PositionComponent>(mark).Position == cell)
            {
                if (World.TryGet<IItemView>(mark, out var view))
                    view.OnCollect();
                World.Destroy(mark);
                return true;
            }
        return false;
    }

    void AddBomb(Cell cell, VisualTags kind, bool hasCarpet)
    {
        var source = splitDamage.IncrementSourceId();
        var bomb = kind == VisualTags.PointBomb
            ? Board.Factory.ConvertPointBomb(kind, cell, FieldHierarchy.SimpleItem, source)
            : Board.Factory.ConvertBombItem(kind, cell, FieldHierarchy.SimpleItem, source);
        World.Add(bomb, Board.CollectDelays.WithMinimalDelay);
        World.Add<PlanePlacedComponent>(bomb);
        World.Add<ABRainbowIgnoreComponent>(bomb);
        // It is no match: what lies beside it is not hurt.
        World.Add(bomb, new DelayBombTarget(0));
        if (hasCarpet)
            World.Add<CarpetComponent>(bomb);
    }

    void Release(Entity place)
    {
        if (World.Has<CollectDelayComponent>(place))
            World.Get<CollectDelayComponent>(place).Timer = CollectDelay;
        // An endless lock belongs to something else that flies here.
        if (World.TryGet<FieldBlockComponent>(place, out var hold) && !hold.IsEndless)
            World.Get<FieldBlockComponent>(place).Delay = 0;
    }
}
