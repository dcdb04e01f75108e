using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Every bomb that has gone off sends its energy to the bonus bar; one that the player didn't set off gives half as much again.
public sealed class ABSendPointsSystem : BoardSystem
{
    const float CascadeWeight = 1.5f;

    Query gone = null!, finished = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<AccumBonusItemDataComponent>();
        gone = Require(Match.All<BombTypeComponent, PositionComponent, DestructionComponent>().None<ABRainbowIgnoreComponent>());
        finished = Find<FinishStateComponent>();
    }

    protected override void Update(float delta)
    {
        foreach (var bomb in gone)
        {
            var isOwn = World.Has<ABPlayerUsedComponent>(bomb) || !finished.IsEmpty;
            var energy = AccumBonusHelper.GetPriceTag(World.Get<BombTypeComponent>(bomb).Kind) * (isOwn ? 1 : CascadeWeight);
            Board.Flights.CreateAccumBolide(World.Create(new ABItemPreparedComponent(energy)), World.Get<PositionComponent>(bomb).Position);
        }
    }
}
