using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each tray a part on each of its four cells, one for each berry.
public sealed class TrayInitSystem : BoardInitSystem<TrayInitFinished>
{
    Query trays = null!;

    protected override void Created()
    {
        base.Created();
        Require<FieldInited>();
        Require<PresetItemsInited>();
        trays = Find<TrayCoreComponent, DoubleItemCoreComponent, PositionComponent, FieldItemComponent>();
    }

    protected override void Build()
    {
        Span<VisualTags> berries = stackalloc VisualTags[TrayHelper.Sockets];
        foreach (var tray in trays)
        {
            var anchor = World.Get<PositionComponent>(tray).Position;
            if (!Footprint.Occupy(Board, anchor))
                continue;
            TrayHelper.GetTags(World.Get<DoubleItemCoreComponent>(tray).Colours, berries);
            for (var part = 0; part < Footprint.Parts; part++)
                AddPart(tray, Footprint.At(anchor, part), berries[part]);
            (Board.Views[tray].ViewStrategy as ITrayView)?.InitBerries(berries);
        }
    }

    void AddPart(Entity tray, Cell cell, VisualTags berry)
    {
        var part = World.Create(new TrayPartComponent(), new DoubleItemPartComponent(tray, berry));
        World.Add(part, new PositionComponent(cell));
        World.Add(part, new WorldPositionComponent(Board.Positions.GetCellCenterPosition(cell, 0)));
        World.Add<FieldItemComponent>(part);
        World.Add<SplitCollectTargetComponent>(part);
        World.Add<DoubleMatchingColourAreaReact>(part);
        World.Add<RainbowColourTargetAreaReact>(part);
        World.Add<CarpetBlockerComponent>(part);
        World.Add<ItemCollectableComponent>(part);
    }
}
