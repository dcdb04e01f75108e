using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Throws what was in a gift box onto the board once its last layer is gone: first around the box, and what finds no room there anywhere.
public sealed class GiftBoxDropSystem : BoardSystem
{
    struct EmptiedComponent;

    /// What moves, has just landed or stands on a locked place is left alone.
    static readonly Match Free = DeliverySystem.Free.None<ItemSimpleMovingComponent, ItemAfterMoveComponent>().None<ItemBlockMoveComponent, FieldBlockComponent>();
    static readonly Match Items = Free.And<FieldItemComponent>();

    readonly List<Entity> opened = [];
    Query openBoxes = null!, gifts = null!;
    DeliveryTargets[] forBombs = [], forCovers = [], coveredAlways = [];
    DeliverySystem deliveries = null!;

    protected override void Created()
    {
        RequireMainLoop();
        openBoxes = Require(Match.All<GiftBoxComponent, ObstacleCollectedComponent, PositionComponent, AccessibleComponent>().None<EmptiedComponent>());
        gifts = Find<GiftBoxDropComponent>();
        deliveries = World.System<DeliverySystem>();
        var colours = Find(Items.And<SimpleItemComponent>());
        forBombs = [new(colours, IsWanted: false), new(Find(Free.And<FieldPlaceComponent, FieldPlaceEmptyComponent>())), new(colours, IsWanted: true)];
        forCovers = [new(colours, IsWanted: false), new(colours, IsWanted: true)];
        coveredAlways = [new(Find(Items.Any<CookieItemComponent, PlaneComponent, RocketComponent>().Any<Bomb5ItemComponent, RainbowBombComponent>()))];
    }

    protected override void Update(float delta)
    {
        opened.Clear();
        foreach (var box in openBoxes)
        {
            World.Add<EmptiedComponent>(box);
            opened.Add(box);
        }
        Throw(covers: false);
        Throw(covers: true);
    }

    void Throw(bool covers)
    {
        foreach (var entity in gifts)
            if (World.Get<GiftBoxDropComponent>(entity) is var gift && opened.Contains(gift.Box) && ItemKinds.Of(gift.Kind).Group == ItemTraits.Effect == covers)
            {
                var left = gift.Min + Board.Random.Next(Math.Max(0, gift.Max - gift.Min) + 1);
                left = Throw(gift, left, gift.Radius);
                if (left > 0)
                    Throw(gift, left, int.MaxValue);
                World.Destroy(entity);
            }
    }

    /// Returns how many are left.
    int Throw(in GiftBoxDropComponent gift, int left, int radius)
    {
        var isCover = ItemKinds.Of(gift.Kind).Group == ItemTraits.Effect;
        foreach (var targets in isCover ? forCovers : forBombs)
            left -= Throw(gift, targets, left, radius);
        // Stones and bombs are covered on top of the number.
        if (isCover)
            foreach (var targets in coveredAlways)
                left -= Throw(gift, targets, int.MaxValue, radius);
        return left;
    }

    int Throw(in GiftBoxDropComponent gift, in DeliveryTargets to, int atMost, int radius)
    {
        var from = World.Get<PositionComponent>(gift.Box).Position;
        var targets = deliveries.Choose(to, atMost, from, radius);
        foreach (var target in targets)
            deliveries.Send(BolideKind.Gift, from, target, gift.Kind);
        return targets.Count;
    }
}
