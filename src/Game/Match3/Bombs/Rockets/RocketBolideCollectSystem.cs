using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Clears the lines of the bolides that left in this frame: every place is locked, hit and cleared when its bolide flies over it.
/// Nothing stops a bolide; holes take their time like any cell.
public sealed class RocketBolideCollectSystem : BoardSystem
{
    readonly List<(Cell, FieldBlockInfo)> blockTargets = [];
    float speed;
    Query bolides = null!;
    FieldBlockSystem locks = null!;
    DelayTransferSystem delayedCollect = null!;
    SplitDamageDisposeSystem splitDamage = null!;

    protected override void Created()
    {
        RequireMainLoop();
        bolides = Require<RocketBolideComponent, BolideLastPosition>();
        locks = World.System<FieldBlockSystem>();
        delayedCollect = World.System<DelayTransferSystem>();
        splitDamage = World.System<SplitDamageDisposeSystem>();
    }

    protected internal override void ReadSettings() => speed = Setting(M3Setting.RocketBolideMoveSpeed);

    protected override void Update(float delta)
    {
        blockTargets.Clear();
        foreach (var bolide in bolides)
        {
            Sweep(World.Get<BolideLastPosition>(bolide).Position, World.Get<RocketBolideComponent>(bolide));
            World.Destroy(bolide);
        }
        locks.ModifyTargetsPool(blockTargets);
        delayedCollect.AddDelayedCollectItems(blockTargets);
    }

    void Sweep(Cell cell, in RocketBolideComponent bolide)
    {
        var secondsPerCell = Board.Positions.CellSize.X / speed;
        for (var passed = 1; passed == 1 || Board.Matrix.ContainsPosition(Board.Matrix.MatrixCorrection(cell)); passed++, cell += bolide.Direction)
        {
            if (!World.Has<AccessibleComponent>(Board.Places[cell]))
                continue;
            var time = passed * secondsPerCell;
            splitDamage.CreateDamage(cell, time, SplitDamageType.Default, VisualTags.None, bolide.SourceId);
            blockTargets.Add((cell, new FieldBlockInfo(time, CollectedByRocket: true, bolide.IsVertical)));
        }
    }
}
