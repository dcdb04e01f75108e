using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The items of a match, and the one that turns into its reward, hurt what is beside them.
public sealed class MatchingAreaReactSystem()
    : BaseAreaCheckSystem<MatchingAreaReact>(Match.Everything.Any<IsFigureComponent, ItemSource>().None<EffectItemComponent, DoubleMatchingColourAreaReact>());
