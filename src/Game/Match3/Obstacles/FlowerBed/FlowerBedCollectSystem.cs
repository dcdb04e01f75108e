/*
 * Handles hits on flower beds. Update first looks for beds on their last layer, raises their
 * layers and sends their flowers through DeliverySystem, then lets the base class take the hit
 * from all beds. The order matters: were the hit taken first, such a bed would lose its last
 * layer.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// A flower bed that would lose its last layer sends its flowers onto the board instead, and grows again.
public sealed class FlowerBedCollectSystem : ObstacleBaseCollectSystem<FlowerBedItemComponent>
{
    const int FlowersPerBed = 4, GrownLayers = 3;

    static readonly Match
        Items = DeliverySystem.Free.And<FieldItemComponent>(),
        Colours = Items.And<SimpleItemComponent>().None<FlowerChipItemComponent, MatchingBlockComponent>();

    /// The least missed first.
    DeliveryTargets[] targets = [];
    DeliverySystem deliveries = null!;

    protected override void Created()
    {
        base.Created();
        deliveries = World.System<DeliverySystem>();
        // SendFlowers goes through these in order, so bombs are replaced only when colours and
        // empty places don't suffice, and a rainbow bomb last of all.
        targets =
        [
            new(Find(Colours), IsWanted: false), new(Find(DeliverySystem.Free.And<FieldPlaceEmptyComponent>())), new(Find(Colours), IsWanted: true),
            new(Find(Items.And<PlaneComponent>())), new(Find(Items.And<RocketComponent>())),
            new(Find(Items.And<Bomb5ItemComponent>())), new(Find(Items.And<RainbowBombComponent>())),
        ];
    }

    protected override void Update(float delta)
    {
        foreach (var bed in Hit)
            if (World.Get<LayerComponent>(bed).Value == 1)
            {
                // The hit itself takes one of them.
                World.Add(bed, new LayerComponent(GrownLayers + 1));
                Board.Views[bed].OnLayerChange(GrownLayers + 1, checkMin: false);
                SendFlowers(World.Get<PositionComponent>(bed).Position);
            }
        ProcessObstacleCollect();
    }

    /// <summary>
    /// Each sort is asked only for what is left: if the first gives three targets for four flowers,
    /// the next is asked for one. Flowers that find no target in any sort are not sent.
    /// </summary>
    void SendFlowers(Cell bed)
    {
        var left = FlowersPerBed;
        foreach (var sort in targets)
            foreach (var target in deliveries.Choose(sort, left))
            {
                deliveries.Send(BolideKind.Flower, bed, target, VisualTags.FlowerChip);
                left--;
            }
    }
}
