using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Library;
using static Cloudlift.Engine.Entities.ComponentType;

namespace Cloudlift.Game.Match3;

/// Which bombs boosters and bought moves put on the board.
public static class RebuyRewardHelper
{
    /// Colours whose place a bomb may take: no mist hides them, no swap moves them, and nothing else has claimed them.
    internal static readonly Match Replaceable = Match.All<FieldItemComponent, PositionComponent, ItemMovableComponent, SimpleItemComponent>().And<AccessibleComponent>()
        .None<CollectHandlerComponent, ItemDoubleClickableComponent, SpawnBlockComponent, BombRewardTargetComponent>().None<FreezeFieldForBolideComponent, SwipeToComponent>();

    /// By the names that design tables use. Any other is left out, and said so.
    public static RebuyRewardType TypeByName(string name) => name switch
    {
        "rocket" => RebuyRewardType.Rocket,
        "bomb" => RebuyRewardType.Bomb,
        "diskoBall" => RebuyRewardType.RainbowBomb,
        "fly" => RebuyRewardType.Plane,
        _ => Unknown(name),
    };

    static RebuyRewardType Unknown(string name)
    {
        Log.Warning($"[{nameof(RebuyRewardHelper)}] no bomb is called \"{name}\"");
        return RebuyRewardType.None;
    }

    internal static IEnumerable<ComponentType> BombsOf(RebuyRewardType type, RandomHelper random) => type switch
    {
        RebuyRewardType.Rocket => [AnyRocket(random)],
        RebuyRewardType.Bomb => [Of<Bomb5ItemComponent>()],
        RebuyRewardType.RainbowBomb => [Of<RainbowBombComponent>()],
        RebuyRewardType.Plane => [Of<PlaneComponent>()],
        _ => [],
    };

    /// The rocket that is taken along brings a bomb.
    internal static IEnumerable<ComponentType> BombsOf(BoosterType type, RandomHelper random) => type switch
    {
        BoosterType.RocketComponent => [AnyRocket(random), Of<Bomb5ItemComponent>()],
        BoosterType.Bomb5ItemComponent => [Of<Bomb5ItemComponent>()],
        BoosterType.RainbowBombComponent => [Of<RainbowBombComponent>()],
        BoosterType.PlaneComponent => [Of<PlaneComponent>()],
        _ => [],
    };

    static ComponentType AnyRocket(RandomHelper random) => random.Next(2) == 0 ? Of<VRocketComponent>() : Of<HRocketComponent>();

    /// The item turns into this bomb as soon as boosters may appear.
    internal static void Mark(World world, Entity item, ComponentType bomb)
    {
        world.Add(item, BombHelper.SourceOf(bomb));
        world.Add<BombRewardTargetComponent>(item);
        world.Add<BoosterRewardSpawnComponent>(item);
    }
}
