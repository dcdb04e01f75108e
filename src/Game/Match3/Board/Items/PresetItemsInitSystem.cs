/*
 * Waits for the four required marks, then walks the field items and takes their cells.
 * ItemsInitSystem waits for PresetInitFinished, so items that share a cell all still carry
 * FieldItemComponent here, and each gets its position.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Puts the items of the start onto their places, which are taken from then on.
public sealed class PresetItemsInitSystem : BoardInitSystem<PresetInitFinished>
{
    const float Depth = 20;

    Query items = null!;

    protected override void Created()
    {
        base.Created();
        Require<FieldInited>();
        Require<PresetItemsInited>();
        Require<BushInitFinished>();
        Require<WallsInitFinished>();
        items = Find<FieldItemComponent, PositionComponent, ItemHierarchyComponent>();
    }

    protected override void Build()
    {
        foreach (var item in items)
        {
            var cell = World.Get<PositionComponent>(item).Position;
            // An item outside the places takes no cell and keeps the position it was created with.
            if (!Board.Places.Contains(cell))
                continue;
            Board.Places.UpdatePlaceInfo(cell, isEmpty: false);
            Board.Views[item].FixPosition(Board.Positions.GetCellCenterPosition(cell, 0));
            // Replaces the factory's value, which had depth 0; the view stays fixed at 0, and only
            // this component holds 20.
            World.Add(item, new WorldPositionComponent(Board.Positions.GetCellCenterPosition(cell, Depth)));
        }
    }
}
