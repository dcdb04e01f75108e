using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each obstacle of a large kind a part on each of its four cells. The parts take the hits, and keep the cells.
public abstract class LargeItemInitSystem<TKind, TFinished> : BoardInitSystem<TFinished> where TFinished : struct
{
    Query items = null!;

    protected override void Created()
    {
        base.Created();
        Require<FieldInited>();
        Require<PresetItemsInited>();
        items = Find<TKind, PositionComponent, FieldItemComponent>();
    }

    protected override void Build()
    {
        foreach (var item in items)
        {
            var anchor = World.Get<PositionComponent>(item).Position;
            if (!Footprint.Occupy(Board.Places, anchor))
                continue;
            Begin(item);
            var parts = new List<Entity>(Footprint.Parts);
            for (var index = 0; index < Footprint.Parts; index++)
            {
                var cell = Footprint.At(anchor, index);
                var part = World.Create(new PositionComponent(cell), new WorldPositionComponent(Board.Positions.GetCellCenterPosition(cell, 0)));
                World.Add<FieldItemComponent>(part);
                World.Add<CarpetBlockerComponent>(part);
                World.Add<ItemCollectableComponent>(part);
                World.Add(part, new LargeItemPartComponent(item));
                AddPart(part);
                parts.Add(part);
            }
            World.Add(item, new ChildrenComponent(parts));
        }
    }

    /// Before the item gets its parts.
    protected virtual void Begin(Entity item) { }

    /// Says of what kind it is, and what hurts it.
    protected abstract void AddPart(Entity part);
}
