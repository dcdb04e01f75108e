using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Each foot that is hit costs the bush a layer, and each layer sends a flower to the goal.
public sealed class BushCollectSystem : LargeItemHitSystem<BushItemComponent, BushFootComponent>
{
    protected override bool TakeHit(Entity bush, int feet)
    {
        var before = World.Get<LayerComponent>(bush).Value;
        var left = Math.Max(0, before - feet);
        World.Add(bush, new LayerComponent(left));
        for (var flower = before - 1; flower >= left; flower--)
            SendFlower(bush, flower, place: before - 1 - flower, isLast: left == 0);
        if (left == 0)
            World.Add(bush, Board.CollectDelays.WithShortDelay);
        else
            Board.Views[bush].OnLayerChange(left, checkMin: true);
        return true;
    }

    /// One after the other; those of a bush that goes have no time to lose.
    void SendFlower(Entity bush, int flower, int place, bool isLast)
    {
        var kind = ComponentType.Of<BushItemComponent>();
        var from = (Board.Views[bush].ViewStrategy as IBushView)?.PickFlower(flower) ?? World.Get<WorldPositionComponent>(bush).Value;
        var delays = Board.CollectDelays;
        Board.Flights.AddGoalBolide(new(Goals.CounterOf(Board, kind), kind, null, from)
        {
            Delay = delays.WithShortDelay.Delta + (isLast ? 0 : place * delays.CollectCooldownDefault.Delay),
        });
    }
}
