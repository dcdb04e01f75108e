/*
 * Collects what the items query finds when two colour bombs are swapped, later the further it lies
 * from their cell. ComboBase finds the pair and calls CreateCombo, which gives out the collect
 * requests, blocks the cells, sends a hit to each of them and leaves an explosion record. With
 * carpet, a delayed action is added as well.
 */
using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Two colour bombs: everything goes, in a wave from their cell outwards.
public sealed class RainbowCombo : ComboBase<RainbowBombComponent, RainbowBombComponent>
{
    // Before the pieces, whatever is drawn there.
    const float Depth = -5;

    readonly List<(Cell Cell, FieldBlockInfo)> blockTargets = [];
    Query items = null!;
    FieldBlockSystem locks = null!;

    protected override void Created()
    {
        // Must run, as it sets up the pair queries and SplitDamage.
        base.Created();
        // Items that already have a collect request are left out, so they keep their own delay.
        items = Find(Match.All<AccessibleComponent, ItemCollectableComponent, PositionComponent>()
            .Any<FieldItemComponent, FieldTopEffectComponent, FieldMidLevelItemComponent>()
            .None<CollectHandlerComponent, RainbowReactionBlockComponent>());
        locks = World.System<FieldBlockSystem>();
    }

    protected override void CreateCombo(in Pair pair)
    {
        var start = Setting(M3Setting.RainbowComboStartDelay, 2);
        var perUnit = Setting(M3Setting.RainbowComboPerUnitDelay, 0.04f);
        blockTargets.Clear();
        foreach (var item in items)
        {
            var cell = World.Get<PositionComponent>(item).Position;
            // The parts of large obstacles feel the hits below.
            if (!World.Has<SplitCollectTargetComponent>(item))
            {
                var way = cell - pair.Cell;
                // With start 2 and perUnit 0.04, an item 3 columns and 4 rows away is at length 5
                // and goes after 2 + 0.04 * 5 = 2.2.
                var delay = start + perUnit * new Vector2(way.X, way.Y).Length();
                World.Add(item, new CollectHandlerComponent(delay));
                World.Add<IsCollectedByRainbow>(item);
                World.Add<IsCollectedByRainbowCombo>(item);
            }
            if (pair.HasCarpet)
                World.Add<CarpetComponent>(item);
            // A cell with two matching items is listed twice. The block carries the plain start,
            // not the item's longer delay.
            blockTargets.Add((cell, new FieldBlockInfo(start)));
        }
        locks.ModifyTargetsPool(blockTargets);
        if (pair.HasCarpet)
            CreateCarpetAction(pair.Cell, start);

        // One source for all hits, so that they count as one bomb's. They come at start, without
        // the wave.
        var source = SplitDamage.IncrementSourceId();
        foreach (var (cell, _) in blockTargets)
            SplitDamage.CreateDamage(cell, start, SplitDamageType.Default, VisualTags.None, source);
        // Walls look for this one.
        BombHelper.CreateExplosion(World, ComponentType.Of<RainbowComboBombComponent>(), pair.Cell, Board.Positions.GetCellCenterPosition(pair.Cell, Depth));
    }

    /// Lays carpet on the whole board when it runs out.
    void CreateCarpetAction(Cell cell, float delay)
    {
        // The delay also keeps ExplodeActionCleanupSystem away from this record, since its query
        // leaves out ActionDelayComponent.
        var action = World.Create(new ActionComponent(), new ExplosionComponent(), new PositionComponent(cell), new ActionDelayComponent(delay));
        World.Add<CarpetComponent>(action);
        World.Add(action, new RainbowBombComponent());
    }
}
