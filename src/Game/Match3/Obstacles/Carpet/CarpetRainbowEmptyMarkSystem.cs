using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Two colour bombs on carpet lay it everywhere. The items bring their own, as the wave reaches them;
/// this is for the empty places, and for what has come since.
public sealed class CarpetRainbowEmptyMarkSystem : BoardSystem
{
    readonly HashSet<Cell> everywhere = [];
    Query actions = null!, places = null!;
    CarpetSpawnerSystem spawner = null!;

    protected override void Created()
    {
        RequireMainLoop();
        actions = Require<ActionComponent, ActionDelayComponent, ExplosionComponent, RainbowBombComponent>();
        places = Find<FieldPlaceComponent, AccessibleComponent, PositionComponent>();
        spawner = World.System<CarpetSpawnerSystem>();
    }

    protected override void Update(float delta)
    {
        foreach (var action in actions)
            if ((World.Get<ActionDelayComponent>(action).Delay -= delta) <= 0)
            {
                World.Destroy(action);
                FindCells(places, everywhere);
                spawner.Spread(everywhere);
            }
    }
}
