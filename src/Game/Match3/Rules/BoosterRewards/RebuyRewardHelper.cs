using Cloudlift.Engine.Chance;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Entities;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// Which bombs boosters and bought moves put on the board.
public static class RebuyRewardHelper
{
    /// Colours whose place a bomb may take: no mist hides them, no swap moves them, and nothing else has claimed them.
    internal static readonly Match Replaceable = Match.All<FieldItemComponent, PositionComponent, ItemMovableComponent, SimpleItemComponent>()
        .And<AccessibleComponent>()
        .None<CollectHandlerComponent, ItemDoubleClickableComponent, SpawnBlockComponent, BombRewardTargetComponent>()
        .None<FreezeFieldForBolideComponent, SwipeToComponent>();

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

    internal static IEnumerable<VisualTags> BombsOf(RebuyRewardType type, RandomHelper random) => type switch
    {
        RebuyRewardType.Rocket => [AnyRocket(random)],
        RebuyRewardType.Bomb => [VisualTags.Bomb],
        RebuyRewardType.RainbowBomb => [VisualTags.Rainbow],
        RebuyRewardType.Plane => [VisualTags.Boomerang],
        _ => [],
    };

    /// The rocket that is taken along brings a bomb.
    internal static IEnumerable<VisualTags> BombsOf(BoosterType type, RandomHelper random) => type switch
    {
        BoosterType.RocketComponent => [AnyRocket(random), VisualTags.Bomb],
        BoosterType.Bomb5ItemComponent => [VisualTags.Bomb],
        BoosterType.RainbowBombComponent => [VisualTags.Rainbow],
        BoosterType.PlaneComponent => [VisualTags.Boomerang],
        _ => [],
    };

    static VisualTags AnyRocket(RandomHelper random) => random.Next(2) == 0 ? VisualTags.RocketVertical : VisualTags.RocketHorizontal;

    /// The item turns into this bomb as soon as boosters may appear.
    internal static void Mark(World world, Entity item, VisualTags bomb)
    {
        world.Add(item, new ItemSource(bomb));
        world.Add<BombRewardTargetComponent>(item);
        world.Add<BoosterRewardSpawnComponent>(item);
    }
}
