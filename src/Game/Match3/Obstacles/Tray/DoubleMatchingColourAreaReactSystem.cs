using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Matches beside trays.
public sealed class DoubleMatchingColourAreaReactSystem()
    : BaseColourCheckSystem<DoubleMatchingColourAreaReact, ColourAreaCheckProcessedComponent>(
        Match.Everything.Any<IsFigureComponent, ItemSource>().None<EffectItemComponent>());
