/*
 * Serves the wheels that carry WheelNeedDropComponent: each update gathers the exit cells and the
 * cells below emitters, then picks a target per wheel, sends a vase there and removes the mark,
 * which lets the wheel take hits again. Choose ranks free items and empty places through Consider
 * and RankOf, which share best and bestRank. TakeNextVase then shows the next vase or starts the
 * removal of an emptied wheel.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Throws each vase that is ready to where it is of most use. The wheel goes with its last one.
public sealed class WheelLifeSystem : BoardSystem
{
    readonly List<Entity> best = [];
    int bestRank;
    readonly HashSet<Cell> exits = [], belowEmitters = [];
    Query ready = null!, items = null!, emptyPlaces = null!, collectors = null!, emitters = null!;
    DeliverySystem deliveries = null!;

    protected override void Created()
    {
        RequireMainLoop();
        ready = Require<WheelCoreComponent, WheelNeedDropComponent, PositionComponent, LayerComponent>();
        items = Find(DeliverySystem.Free.And<FieldItemComponent, SimpleItemComponent>().None<FlowerChipItemComponent, ItemSimpleMovingComponent>());
        emptyPlaces = Find(DeliverySystem.Free.And<FieldPlaceEmptyComponent>());
        collectors = Find<DonutTargetComponent, PositionComponent>();
        emitters = Find<FieldEmitterComponent, MappingBaseComponent>();
        deliveries = World.System<DeliverySystem>();
    }

    protected override void Update(float delta)
    {
        belowEmitters.Clear();
        FindCells(collectors, exits);
        foreach (var emitter in emitters)
            belowEmitters.Add(World.Get<MappingBaseComponent>(emitter).Down);

        foreach (var wheel in ready)
        {
            // The choice does not depend on the wheel, so when one finds nothing the rest would
            // not either; unserved wheels keep their mark for the next update.
            var target = Choose();
            // It waits until something is free.
            if (target.IsNull)
                return;
            deliveries.Send(BolideKind.Vase, World.Get<PositionComponent>(wheel).Position, target, VisualTags.Vase);
            World.Remove<WheelNeedDropComponent>(wheel);
            TakeNextVase(wheel);
        }
    }

    /// <summary>
    /// Only reads the layers, since the hit system has already lowered them.
    /// </summary>
    void TakeNextVase(Entity wheel)
    {
        var layers = World.Get<LayerComponent>(wheel).Value;
        if (layers > 0)
        {
            Board.Views[wheel].OnLayerChange(layers, checkMin: true);
            return;
        }
        // Minus one and not zero, because the view still draws a vase for layer 0.
        Board.Views[wheel].SetLayerIcon(-1);
        World.Add(wheel, Board.CollectDelays.WithShortDelay);
    }

    Entity Choose()
    {
        best.Clear();
        bestRank = int.MaxValue;
        foreach (var item in items)
            Consider(item);
        foreach (var place in emptyPlaces)
            Consider(place);
        return best.Count > 0 ? best[Board.Random.Next(best.Count)] : Entity.Null;
    }

    /// <summary>
    /// Keeps all candidates that tie for the lowest rank: ranks 5, 4, 4 leave the two fours, and a
    /// later 2 replaces both.
    /// </summary>
    void Consider(Entity target)
    {
        var rank = RankOf(target);
        if (rank < bestRank)
            best.Clear();
        bestRank = Math.Min(rank, bestRank);
        if (rank == bestRank)
            best.Add(target);
    }

    /// The drop zone, the cells that emitters feed, any other; items before empty places. Last the exits: there it would be gone at once.
    int RankOf(Entity target)
    {
        // An item in the drop zone gets 0 and an empty place there 1; below an emitter it is 2 and
        // 3, elsewhere 4 and 5. Exits are tested first, so even one in the drop zone gets 6 or 7.
        var cell = World.Get<PositionComponent>(target).Position;
        var place = Board.Places[cell];
        var way = exits.Contains(cell) ? 3 : World.Has<WheelDropZoneComponent>(place) ? 0 : belowEmitters.Contains(cell) ? 1 : 2;
        return way * 2 + (target == place ? 1 : 0);
    }
}
