using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each wheel a part on each of its four cells, which takes the hits.
public sealed class WheelItemInitSystem : BoardInitSystem<WheelInitFinished>
{
    Query wheels = null!;

    protected override void Created()
    {
        base.Created();
        Require<FieldInited>();
        Require<PresetItemsInited>();
        wheels = Find<WheelCoreComponent, PositionComponent, LayerComponent, FieldItemComponent>();
    }

    protected override void Build()
    {
        foreach (var wheel in wheels)
        {
            var anchor = World.Get<PositionComponent>(wheel).Position;
            if (!Footprint.Occupy(Board, anchor))
                continue;
            for (var part = 0; part < Footprint.Parts; part++)
                AddPart(wheel, Footprint.At(anchor, part));
        }
    }

    void AddPart(Entity wheel, Cell cell)
    {
        var part = World.Create(new WheelPartComponent(wheel), World.Get<LayerComponent>(wheel));
        World.Add(part, new PositionComponent(cell));
        World.Add(part, new WorldPositionComponent(Board.Positions.GetCellCenterPosition(cell, 0)));
        World.Add<FieldItemComponent>(part);
        World.Add<CarpetBlockerComponent>(part);
        World.Add<ItemCollectableComponent>(part);
        World.Add<MatchingAreaReact>(part);
        World.Add<RainbowTargetAreaReact>(part);
    }
}
