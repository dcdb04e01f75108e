using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Colours and bombs that neither a match nor a colour bomb takes, but an explosion or a booster, hurt sand only.
/// The other checks run before this one and leave it what is not theirs.
public sealed class SimpleCollectAreaCheckSystem()
    : BaseAreaCheckSystem<SimpleAreaReact>(Match.Everything.Any<SimpleItemComponent, BombTypeComponent>().None<EffectItemComponent>());
