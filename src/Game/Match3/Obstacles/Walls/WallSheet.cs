using System.Numerics;

namespace Cloudlift.Game.Match3;

/// Walls stand on the edges of their cells, the left or the lower one.
static class WallSheet
{
    public static readonly ItemKind
        Vertical = new ItemKind<WallVerticalComponent>(VisualTags.WallVertical)
        {
            // Of both directions.
            Load = WallsLoaderController.ConvertWallItems,
            Look = LookOf("WallVertical", new(0, 0.5f)),
            Hits = [Hit(new(-0.5f, 0))],
            Sound = M3SoundEvent.CollectWall,
        },
        Horizontal = new ItemKind<WallHorizontalComponent>(VisualTags.WallHorizontal)
        {
            Look = LookOf("WallHorizontal", new(0.5f, 0)),
            Hits = [Hit(new(0, -0.5f))],
            Sound = M3SoundEvent.CollectWall,
        };

    static ItemLook LookOf(string name, Vector2 centre) => new(name, layers: 3)
    {
        Order = BoardOrder.Walls, Centre = centre, Speeds = { [M3Setting.CollectAnimationSpeed] = M3Setting.WallCollectAnimationSpeed },
    };

    /// <param name="offset">from the middle of the cell to that of the wall</param>
    static EffectLook Hit(Vector2 offset) => EffectLook.Hit(M3Setting.WallExplosionAnimationSpeed, "#ffdca0", SparkLook.Splinters, 7) with { Offset = offset };
}
