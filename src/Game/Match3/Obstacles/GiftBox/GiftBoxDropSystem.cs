using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Throws what was in a gift box onto the board once its last layer is gone: first around the box, and what finds no room there anywhere.
public sealed class GiftBoxDropSystem : BoardSystem
{
    struct EmptiedComponent;

    /// What moves, has just landed or stands on a locked place is left alone.
    static readonly Match Free = DeliverySystem.Free.None<ItemSimpleMovingComponent, ItemAfterMoveComponent>()
        .None<ItemBlockMoveComponent, FieldBlockComponent>();
    static readonly Match Items = Free.And<FieldItemComponent>();

    readonly List<Entity> opened = [];
    Query openBoxes = null!, gifts = null!;
    DeliveryTargets otherColours, goalColours, emptyPlaces, stonesAndBombs;
    DeliverySystem deliveries = null!;

    protected override void Created()
    {
        RequireMainLoop();
        openBoxes = Require(Match.All<GiftBoxComponent, ObstacleCollectedComponent, PositionComponent, AccessibleComponent>().None<EmptiedComponent>());
        gifts = Find<GiftBoxDropComponent>();
        deliveries = World.System<DeliverySystem>();
        var colours = Find(Items.And<SimpleItemComponent>());
        otherColours = new(colours, IsWanted: false);
        goalColours = new(colours, IsWanted: true);
        emptyPlaces = new(Find(Free.And<FieldPlaceEmptyComponent>()));
        stonesAndBombs = new(Find(Items.Any<CookieItemComponent, PlaneComponent, RocketComponent>().Any<Bomb5ItemComponent, RainbowBombComponent>()));
    }

    protected override void Update(float delta)
    {
        opened.Clear();
        foreach (var box in openBoxes)
        {
            World.Add<EmptiedComponent>(box);
            opened.Add(box);
        }
        // Bombs choose their cells first.
        Empty(covers: false);
        Empty(covers: true);
    }

    void Empty(bool covers)
    {
        foreach (var entity in gifts)
            if (World.Get<GiftBoxDropComponent>(entity) is var gift && opened.Contains(gift.Box) && IsCover(gift) == covers)
            {
                var left = gift.Min + Board.Random.Next(Math.Max(0, gift.Max - gift.Min) + 1);
                left = Throw(gift, left, gift.Radius);
                if (left > 0)
                    Throw(gift, left, int.MaxValue);
                World.Destroy(entity);
            }
    }

    /// Sand counts as one here: there is always a colour for it.
    bool IsCover(in GiftBoxDropComponent gift) => Board.Kinds.Of(gift.Kind).Group == ItemTraits.Effect;

    /// Returns how many are left.
    int Throw(in GiftBoxDropComponent gift, int left, int radius)
    {
        left -= ThrowTo(otherColours, gift, left, radius);
        if (!IsCover(gift))
            left -= ThrowTo(emptyPlaces, gift, left, radius);
        left -= ThrowTo(goalColours, gift, left, radius);
        // What covers them does them no harm: it comes over all of these, whatever their number.
        return deliveries.IsCover(gift.Kind) ? left - ThrowTo(stonesAndBombs, gift, int.MaxValue, radius) : left;
    }

    int ThrowTo(in DeliveryTargets targets, in GiftBoxDropComponent gift, int atMost, int radius)
    {
        var from = World.Get<PositionComponent>(gift.Box).Position;
        var chosen = deliveries.Choose(targets, atMost, from, radius);
        foreach (var target in chosen)
            deliveries.Send(BolideKind.Gift, from, target, gift.Kind);
        return chosen.Count;
    }
}
