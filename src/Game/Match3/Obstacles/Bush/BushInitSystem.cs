using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Gives each bush its number and a foot on each of its four cells.
public sealed class BushInitSystem : BoardInitSystem<BushInitFinished>
{
    const float Depth = 20;

    Query bushes = null!;

    protected override void Created()
    {
        base.Created();
        Require<FieldInited>();
        Require<PresetItemsInited>();
        bushes = Find<BushItemComponent, PositionComponent, FieldItemComponent>();
    }

    protected override void Build()
    {
        var index = 0;
        foreach (var bush in bushes)
        {
            var anchor = World.Get<PositionComponent>(bush).Position;
            if (!Footprint.Occupy(Board, anchor))
                continue;
            World.Add(bush, new WorldPositionComponent(Board.Positions.GetCellCenterPosition(anchor, Depth)));
            World.Add(bush, new BushIndexComponent(++index));
            for (var part = 0; part < Footprint.Parts; part++)
                AddFoot(Footprint.At(anchor, part), index);
        }
    }

    void AddFoot(Cell cell, int index)
    {
        var foot = World.Create(new BushFootComponent(), new BushIndexComponent(index));
        World.Add(foot, new PositionComponent(cell));
        World.Add(foot, new WorldPositionComponent(Board.Positions.GetCellCenterPosition(cell, 0)));
        World.Add<FieldItemComponent>(foot);
        World.Add<CarpetBlockerComponent>(foot);
        World.Add<ItemCollectableComponent>(foot);
        World.Add<MatchingAreaReact>(foot);
        World.Add<RainbowTargetAreaReact>(foot);
    }
}
