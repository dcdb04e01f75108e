using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Carpet gets under the last layer of ice and of chains.
public sealed class EffectCollectSystem<TKind> : ObstacleBaseCollectSystem<TKind>
{
    protected override void RemoveCarpet(Entity obstacle, int layer)
    {
        if (layer <= 1)
            World.Remove<CarpetBlockerComponent>(obstacle);
    }
}
