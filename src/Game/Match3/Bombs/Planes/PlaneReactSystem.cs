using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Planes that have arrived drop their bombs on the marks, and let go of the cells.
public sealed class PlaneReactSystem : BoardSystem
{
    // What lies on the cell goes right after the bomb.
    const float CollectDelay = 0.05f;

    readonly Dictionary<Cell, (VisualTags Kind, bool HasCarpet)> bombs = [];
    Query arrived = null!, marks = null!;
    SplitDamageDisposeSystem splitDamage = null!;

    protected override void Created()
    {
        RequireMainLoop();
        arrived = Require<PlaneReactComponent, PlaneTargetComponent, ItemSource>();
        marks = Find<PlaneMarkComponent, PositionComponent, FieldItemComponent>();
        splitDamage = World.System<SplitDamageDisposeSystem>();
    }

    /// The first plane at a cell drops a bomb on each mark there; one that comes later finds none. Of two at once the last one's bomb counts.
    protected override void Update(float delta)
    {
        bombs.Clear();
        foreach (var plane in arrived)
        {
            bombs[World.Get<PlaneTargetComponent>(plane).Target] = (World.Get<ItemSource>(plane).VisualTag, World.Has<CarpetComponent>(plane));
            World.Destroy(plane);
        }
        foreach (var mark in marks)
            if (World.Get<PositionComponent>(mark).Position is var cell && bombs.TryGetValue(cell, out var bomb))
            {
                AddBomb(cell, bomb.Kind, bomb.HasCarpet);
                Board.Views[mark].OnCollect();
                World.Destroy(mark);
            }
        foreach (var cell in bombs.Keys)
            Release(Board.Places[cell]);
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
