/*
 * Lists the kinds of bombs as ItemKind sheets, each with the component that marks it, its traits
 * and its look. Area bomb, rockets and plane go through the Bomb method, which fills in what they
 * share; the other three differ and are written out. The Finish callbacks add data that combos
 * read later: IsVertical of a rocket and the id of a colour bomb.
 */
using Cloudlift.Engine.Entities;
using static Cloudlift.Game.Match3.ItemTraits;

namespace Cloudlift.Game.Match3;

/// What the explosions look like stands in EffectLook.cs: they are no hits on the bomb.
static class BombSheets
{
    /// <summary>
    /// Both rockets get a RocketComponent beside their own kind, so a combo that asks for
    /// RocketComponent serves either direction. The colour bomb forms a Group of its own. The point
    /// bomb has no look, and its traits leave out moving, swiping and tapping.
    /// </summary>
    public static readonly ItemKind[] Kinds =
    [
        Bomb<Bomb5ItemComponent>(VisualTags.Bomb, 10, new("bomb") { Crumbs = "crumb_violet shard_violet", StartSize = 2 }, M3SoundEvent.CollectBomb),
        Bomb<VRocketComponent>(VisualTags.RocketVertical, 9, new("vertical") { Crumbs = "crumb_red star_gold", StartSize = 2 },
            finish: (board, rocket, _) => board.World.Add(rocket, new RocketComponent(IsVertical: true))),
        Bomb<HRocketComponent>(VisualTags.RocketHorizontal, 9, new("rocket") { Crumbs = "crumb_red star_gold", StartSize = 2 },
            finish: (board, rocket, _) => board.World.Add(rocket, new RocketComponent(IsVertical: false))),
        Bomb<PlaneComponent>(VisualTags.Boomerang, 8, new("fly") { Crumbs = "crumb_red star_gold", StartSize = 2 }),

        new ItemKind<RainbowBombComponent>(VisualTags.Rainbow)
        {
            Group = ComponentType.Of<RainbowBombComponent>(),
            StackLevel = FieldHierarchy.FieldItem,
            Traits = Traits,
            Finish = (board, rainbow, _) => board.World.Add(rainbow, new RainbowBombComponent(board.Factory.NextRainbowId())),
            Icon = "diskoBall",
            PlaneTarget = [ComponentType.Of<SimplePlaneTargetComponent>()],
            Statistic = 11,
            Supply = LevelSupply.Endless,
            Look = new("diskoBall") { Crumbs = "confetti_1 confetti_2 confetti_3 confetti_4 confetti_5", StartSize = 1 },
        },
        new ItemKind<PlaneMarkComponent>(VisualTags.PlaneMark)
        {
            Group = ItemTraits.Bomb,
            IsMadeByBoardOnly = true,
            Look = new("plane_mark")
            {
                Crumbs = "crumb_red", Order = BoardOrder.Mist + 1,
                Speeds =
                {
                    [M3Setting.IdleAnimationSpeed] = M3Setting.MarkIdleAnimationSpeed,
                    [M3Setting.CollectAnimationSpeed] = M3Setting.MarkCollectAnimationSpeed,
                },
            },
        },
        new ItemKind<PointBombComponent>(VisualTags.PointBomb)
        {
            Group = ItemTraits.Bomb,
            IsMadeByBoardOnly = true,
            Traits = [Explodes, Collectable, ComponentType.Of<AccessibleComponent>()],
            Look = null,
            Sound = M3SoundEvent.CollectBoomerang,
        },
    ];

    /// <summary>
    /// Works below Kinds only because it is a property: static fields are set in the order of the
    /// text, so a field here would still be null while Kinds is built.
    /// </summary>
    static ComponentType[] Traits => [Explodes, Movable, Collectable, Swipeable, Tappable];

    /// <summary>
    /// The look must not be null, as its name is also the icon. ItemTraits.Bomb is qualified
    /// because plain Bomb means this method here.
    /// </summary>
    static ItemKind Bomb<TComponent>(VisualTags tag, int statistic, ItemLook look,
        M3SoundEvent sound = M3SoundEvent.None, Action<Board, Entity, int>? finish = null) =>
        new ItemKind<TComponent>(tag)
        {
            Group = ItemTraits.Bomb,
            StackLevel = FieldHierarchy.FieldItem,
            Traits = Traits,
            Finish = finish,
            Icon = look.Name,
            PlaneTarget = [ComponentType.Of<SimplePlaneTargetComponent>()],
            Statistic = statistic,
            Supply = LevelSupply.Endless,
            Look = look,
            Sound = sound,
        };
}
