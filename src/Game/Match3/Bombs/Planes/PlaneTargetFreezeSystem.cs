using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Holds the target of a plane until it arrives, or takes what lies there itself if it never does.
public sealed class PlaneTargetFreezeSystem : BoardSystem
{
    struct FreezeProcessedComponent;

    readonly List<(Cell, FieldBlockInfo)> blockTargets = [];
    Query building = null!, planes = null!;
    FieldBlockSystem locks = null!;
    DelayTransferSystem delayedCollect = null!;
    float speed, inAddition;

    protected override void Created()
    {
        building = World.Query<LtInitComponent>();
        planes = Require(Match.All<PlaneTargetComponent, FlyPlaneComponent>().None<PlaneReactComponent, FreezeProcessedComponent>());
        locks = World.System<FieldBlockSystem>();
        delayedCollect = World.System<DelayTransferSystem>();
    }

    protected internal override void ReadSettings()
    {
        speed = Setting(M3Setting.PlaneBolideMoveSpeed);
        inAddition = Setting(M3Setting.CollectDelayShort) + Setting(M3Setting.PlaneTargetBlockDelay, 5);
    }

    protected override void Update(float delta)
    {
        if (!building.IsEmpty)
            return;
        blockTargets.Clear();
        foreach (var plane in planes)
        {
            var target = World.Get<PlaneTargetComponent>(plane).Target;
            var way = Board.Positions.GetCellCenterPosition(target) - Board.Positions.GetCellCenterPosition(World.Get<FlyPlaneComponent>(plane).StartPosition);
            blockTargets.Add((target, new FieldBlockInfo((speed > 0 ? way.Length() / speed : 0) + inAddition)));
            World.Add<FreezeProcessedComponent>(plane);
        }
        locks.ModifyTargetsPool(blockTargets);
        delayedCollect.AddDelayedCollectItems(blockTargets);
    }
}
