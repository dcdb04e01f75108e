using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Bombs that are being collected explode: the places of their areas are locked, take a hit half way through,
/// and lose their items at the end.
public sealed class MatrixTypeBombSystem : BoardSystem
{
    /// The bomb has exploded; it stays until its picture is gone.
    struct UnchargedComponent;

    static readonly Match GoingOff = Match
        .All<AccessibleComponent, PositionComponent, ItemCollectableComponent, FieldItemComponent, CollectQueueComponent>()
        .And<BombTypeComponent>().None<UnchargedComponent>();

    readonly List<(Cell, FieldBlockInfo)> blockTargets = [];
    (BombArea Area, Query Bombs)[] explosions = [];
    FieldBlockSystem locks = null!;
    DelayTransferSystem delayedCollect = null!;
    SplitDamageDisposeSystem splitDamage = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require(GoingOff);
        explosions = [.. BombAreaHelper.CaseDictionary.Select(explosion => (explosion.Area, Find(GoingOff.And(explosion.Kind))))];
        locks = World.System<FieldBlockSystem>();
        delayedCollect = World.System<DelayTransferSystem>();
        splitDamage = World.System<SplitDamageDisposeSystem>();
    }

    protected override void Update(float delta)
    {
        foreach (var (area, bombs) in explosions)
        {
            if (bombs.IsEmpty)
                continue;
            blockTargets.Clear();
            foreach (var bomb in bombs)
            {
                Explode(World.Get<PositionComponent>(bomb).Position, area, BombHelper.SourceId(splitDamage, World.Get<BombTypeComponent>(bomb)));
                AfterUpdate.Add<UnchargedComponent>(bomb);
            }
            locks.ModifyTargetsPool(blockTargets);
            delayedCollect.AddDelayedCollectItems(blockTargets);
        }
    }

    void Explode(Cell centre, BombArea area, int source)
    {
        foreach (var (offset, _) in area.Cells)
        {
            var cell = centre + offset;
            var place = Board.Places[cell];
            if (!World.Has<AccessibleComponent>(place))
                continue;
            splitDamage.CreateDamage(cell, area.LockTime / 2, SplitDamageType.Default, VisualTags.None, source);
            // Whatever has locked the place takes care of its item.
            if (!World.Has<FieldBlockComponent>(place))
                blockTargets.Add((cell, new FieldBlockInfo(area.LockTime)));
        }
    }
}
