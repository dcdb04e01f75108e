using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Ice or a chain that survives a match leaves the figure, and can be matched again.
public sealed class EffectChangeSystem<TKind> : BaseItemChangeSystem<TKind>
{
    protected override void OnChanged(Entity obstacle, int layer)
    {
        if (World.Remove<IsCollectedByRainbow>(obstacle))
            World.Remove<RainbowBlockProcessedComponent>(obstacle);
        if (!World.Remove<FigureIndexComponent>(obstacle))
            return;
        World.Remove<IsFigureComponent>(obstacle);
        World.Remove<FigureEffectProcessed>(obstacle);
    }
}
