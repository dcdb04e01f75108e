using Cloudlift.Engine.Entities;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

public static class BoosterHelper
{
    /// The boosters that are used on the board, and the component by which it knows each.
    public static readonly IReadOnlyDictionary<BoosterType, ComponentType> BoosterDictionary = new Dictionary<BoosterType, ComponentType>
    {
        [BoosterType.MiniHammer] = ComponentType.Of<BoosterMiniHammerComponent>(),
        [BoosterType.Hammer] = ComponentType.Of<BoosterHammerComponent>(),
        [BoosterType.Gloves] = ComponentType.Of<BoosterGlovesComponent>(),
    };
}
