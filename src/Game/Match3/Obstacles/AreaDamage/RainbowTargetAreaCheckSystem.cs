using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// What a colour bomb takes hurts what is beside it.
public sealed class RainbowTargetAreaCheckSystem()
    : BaseAreaCheckSystem<RainbowTargetAreaReact>(Match.All<IsCollectedByRainbow>());
