/*
 * Finds cells where a marked target is blocked for the rainbow, and sends the collect request to
 * the mist there instead. TopEffectSystem sets that block on what mist covers.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Of what lies under mist, a colour bomb takes only the mist.
public sealed class MistBeamSystem : BoardSystem
{
    readonly HashSet<Cell> cells = [];
    Query targets = null!, mist = null!, beams = null!;

    protected override void Created()
    {
        RequireMainLoop();
        targets = Require(Match.All<RainbowMarkComponent, RainbowBlockComponent, PositionComponent>().None<CollectHandlerComponent>());
        beams = Require<RainbowDelayComponent>();
        mist = Find(Match.All<MistTopEffectComponent, PositionComponent>().None<CollectHandlerComponent>());
    }

    protected override void Update(float delta)
    {
        FindCells(targets, cells);
        foreach (var cover in mist)
            if (cells.Contains(World.Get<PositionComponent>(cover).Position))
            {
                // The handler also takes the cover out of the mist query, so a beam that lasts
                // does not restart its delay.
                World.Add(cover, new CollectHandlerComponent(RainbowCollectSystem.DurationOf(World, beams)));
                World.Add<IsCollectedByRainbow>(cover);
            }
    }
}
