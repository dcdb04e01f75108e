/*
 * Lets targets of a colour bomb take berries through the base check, leaving out combos and
 * delayed bomb targets.
 */
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// Targets of colour bombs beside trays.
public sealed class RainbowTargetColourAreaCheckSystem()
    : BaseColourCheckSystem<RainbowColourTargetAreaReact, RainbowColourAreaCheckProcessedComponent>(
        Match.All<IsCollectedByRainbow>().None<IsCollectedByRainbowCombo, DelayBombTarget, ComboComponent>())
{
    /// <summary>
    /// The mark keeps a part out of the base query until TrayChangeSystem updates and strips it.
    /// </summary>
    protected override bool MarksParts => true;
}
