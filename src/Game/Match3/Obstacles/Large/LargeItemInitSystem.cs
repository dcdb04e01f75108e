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
            if (!Footprint.Occupy(Board, anchor))
                continue;
            Begin(item);
            for (var index = 0; index < Footprint.Parts; index++)
            {
                var cell = Footprint.At(anchor, index);
                var part = World.Create(new PositionComponent(cell), new WorldPositionComponent(Board.Positions.GetCellCenterPosition(cell, 0)));
                World.Add<FieldItemComponent>(part);
                World.Add<CarpetBlockerComponent>(part);
                World.Add<ItemCollectableComponent>(part);
                AddPart(item, part, index);
            }
        }
    }

    /// Before the item gets its parts.
    protected virtual void Begin(Entity item) { }

    /// Says whose part it is, and what hurts it. Parts are counted from the lower left one, row by row.
    protected abstract void AddPart(Entity item, Entity part, int index);
}
