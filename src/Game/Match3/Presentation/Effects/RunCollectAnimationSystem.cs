using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Shows and sounds the hits on obstacles, once for each request to collect them.
public sealed class RunCollectAnimationSystem : BoardSystem
{
    (ComponentType Kind, Query Hit)[] obstacles = [];

    protected override void Created()
    {
        RequireMainLoop();
        Require<CollectHandlerComponent>();
        obstacles = [.. M3AnimationHelper.EffectsAnimated.Select(kind =>
            (kind, Find(Match.All<CollectHandlerComponent, PositionComponent>().And(kind).None<ItemAnimated, AutoCollectComponent>())))];
    }

    protected override void Update(float delta)
    {
        foreach (var (kind, hit) in obstacles)
            foreach (var obstacle in hit)
            {
                // The beam takes its time.
                if (World.Has<IsCollectedByRainbow>(obstacle) && World.Get<CollectHandlerComponent>(obstacle).Delta > delta)
                    continue;
                var layer = M3AnimationHelper.LayerOf(kind, World.GetOr(obstacle, default(LayerComponent)).Value);
                var place = Board.Positions.GetCellCenterPosition(World.Get<PositionComponent>(obstacle).Position, 0);
                Board.Views.Effects.RunAnimation(new(new(kind, layer), place));
                Sounds.DispatchEventByComponent(Board.Kinds, kind);
                World.Add<ItemAnimated>(obstacle);
            }
    }
}
