using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Destroys what has been marked, and frees its place or brings up what lay beneath it.
public sealed class DestructionSystem : BoardSystem
{
    readonly HashSet<Cell> emptied = [];
    Query doomed = null!, doomedItems = null!, items = null!;

    protected override void Created()
    {
        RequireMainLoop();
        doomed = Require<DestructionComponent>();
        doomedItems = Find<DestructionComponent, PositionComponent, WorldPositionComponent, FieldItemComponent>();
        items = Find<PositionComponent, FieldItemComponent>();
    }

    protected override void Update(float delta)
    {
        emptied.Clear();
        foreach (var item in doomedItems)
        {
            if (!RestoreLowLevelItem(item))
                emptied.Add(World.Get<PositionComponent>(item).Position);
            // It held the empty cell it was going to.
            if (World.TryGet<SwipeToComponent>(item, out var swipe))
            {
                emptied.Add(swipe.StartPosition);
                emptied.Add(swipe.TargetPosition);
            }
            Destroy(item);
        }
        if (emptied.Count > 0)
        {
            foreach (var item in items)
            {
                emptied.Remove(World.Get<PositionComponent>(item).Position);
                // A swap under way may still lead it back.
                if (World.TryGet<SwipeToComponent>(item, out var swipe))
                {
                    emptied.Remove(swipe.StartPosition);
                    emptied.Remove(swipe.TargetPosition);
                }
            }
            foreach (var cell in emptied)
                Board.Places.UpdatePlaceInfo(cell, isEmpty: true);
        }
        foreach (var entity in doomed)
            Destroy(entity);
    }

    void Destroy(Entity entity)
    {
        if (World.TryGet<ChildrenComponent>(entity, out var children))
            foreach (var child in children.Value)
            {
                // A large obstacle leaves all its cells at once.
                if (World.Has<FieldItemComponent>(child))
                    emptied.Add(World.Get<PositionComponent>(child).Position);
                Destroy(child);
            }
        World.Destroy(entity);
    }

    bool RestoreLowLevelItem(Entity item)
    {
        var lower = World.GetOr(item, new LowLevelItemComponent()).Value;
        // A bomb takes foam together with the chain over it.
        if (!World.Exists(lower) || World.Has<DestructionComponent>(lower))
            return false;
        if (World.GetOr(lower, new LowLevelItemComponent()).Value.IsNull)
        {
            World.Remove<ItemHierarchyGroupComponent>(lower);
            World.Remove<LowLevelItemComponent>(lower);
        }
        var cell = World.Get<PositionComponent>(item);
        World.Add<FieldItemComponent>(lower);
        World.Add(lower, cell);
        World.Add(lower, World.Get<WorldPositionComponent>(item));
        World.Add<ItemReadyForMatchingComponent>(lower);
        // The hit that took the upper item must not strike again here.
        World.Add(lower, World.GetOr(item, new AreaDamageDoneComponent()));
        Board.Views[lower].ShowVisual(Board.Positions.GetCellCenterPosition(cell.Position, 0));
        return true;
    }
}
