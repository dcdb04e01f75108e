using Cloudlift.Engine.Entities;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// The targets of a colour bomb that was swapped with another bomb turn into bombs of that kind, and go off one after the other.
/// DelayBombSpawnSystem makes the bombs in the next frame.
public sealed class RainbowBombSpawnSystem : BoardSystem
{
    readonly record struct Turn(ItemSource Source, ComponentType Animation);

    static readonly Turn
        Bomb = new(new(VisualTags.Bomb), Of<BombAnimComponent>()),
        Plane = new(new(VisualTags.Boomerang), Of<PlaneAnimComponent>()),
        HorizontalRocket = new(new(VisualTags.RocketHorizontal), Of<HRocketAnimComponent>()),
        VerticalRocket = new(new(VisualTags.RocketVertical), Of<VRocketAnimComponent>());

    // The old item is gone by the time its bomb goes off.
    float animationDelay;
    Query partners = null!, targets = null!;

    protected override void Created()
    {
        RequireMainLoop();
        Require<RainbowDelayComponent>();
        targets = Require(Match.All<RainbowMarkComponent, RainbowBlockDelay, PositionComponent>().None<CollectHandlerComponent>());
        partners = Require(Match.All<RainbowMarkBombComponent>().Any<Bomb5ItemComponent, PlaneComponent, RocketComponent>());
    }

    protected internal override void ReadSettings() => animationDelay = Setting(M3Setting.BombSpawnAnimationDelay, 0.3f);

    protected override void Update(float delta)
    {
        // With two such combos at once nobody knows which bombs to make: the targets just go.
        if (partners.TrySingle(out var partner))
            TurnTargets(partner);
        foreach (var used in partners)
        {
            Goals.Send(Board, used);
            Board.Views[used].ReturnToPool();
            World.Add<DestroyOnNextUpdateComponent>(used);
        }
    }

    void TurnTargets(Entity partner)
    {
        var turn = World.Has<Bomb5ItemComponent>(partner) ? Bomb : World.Has<PlaneComponent>(partner) ? Plane : HorizontalRocket;
        foreach (var target in targets)
        {
            var time = World.Get<RainbowBlockDelay>(target).Value;
            RainbowCollectSystem.Request(World, target, time - animationDelay);
            if (!World.Has<SimpleItemComponent>(target))
                continue;
            World.Add(target, turn.Source);
            World.Add(target, turn.Animation);
            World.Add(target, new DelayBombTarget(time));
            World.Add<ABRainbowIgnoreComponent>(target);
            if (turn == HorizontalRocket)
                turn = VerticalRocket;
            else if (turn == VerticalRocket)
                turn = HorizontalRocket;
        }
    }
}
