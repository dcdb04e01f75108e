namespace Cloudlift.Game.Match3.Levels;

/// How much of a kind a level can yield for a goal.
static class LevelSupply
{
    const int NoEnd = int.MaxValue;

    public static int Of(LevelXml level, VisualTags kind) => kind switch
    {
        // Matches make them.
        VisualTags.Bomb or VisualTags.RocketVertical or VisualTags.RocketHorizontal or VisualTags.Boomerang or VisualTags.Rainbow => NoEnd,
        VisualTags.FlowerChip when Standing(level, VisualTags.FlowerBed) > 0 => NoEnd,
        >= VisualTags.RedItem and <= VisualTags.VioletItem or VisualTags.FlowerChip => Dropped(level, kind) ? NoEnd : Standing(level, kind),

        // These count what is left, whatever number the goal names; or every hit.
        VisualTags.Mist or VisualTags.Foam or VisualTags.Lyre or VisualTags.FlowerBed => Standing(level, kind) > 0 ? NoEnd : 0,
        VisualTags.Carpet => level.LevelFieldEffects.Exists(effect => effect.ItemType == kind) ? NoEnd : 0,

        // Counted piece by piece: flowers, berries, pictures.
        VisualTags.Bush => Items(level, kind).Sum(item => item.Layer + 1),
        VisualTags.Tray => level.TrayItems.Sum(tray => tray.TrayParts.Distinct().Count()),
        VisualTags.Fresco => level.Fresco.Count(piece => piece.IsRoot),
        VisualTags.GiftBox => Standing(level, kind) + level.GiftBoxes.Count,

        VisualTags.Vase => Standing(level, kind) + Limited(level, kind) + Items(level, VisualTags.Wheel).Sum(wheel => wheel.Layer + 1),
        VisualTags.Stone => Standing(level, kind) + Limited(level, kind),
        VisualTags.Box or VisualTags.Pearl or VisualTags.Cupid or VisualTags.Ice or VisualTags.Wheel => Standing(level, kind),
        _ => 0,
    };

    static IEnumerable<FieldComponentScheme> Items(LevelXml level, VisualTags kind) => level.LevelFieldItems.Where(item => item.ItemType == kind);

    /// On the board at the start, or out of gift boxes.
    static int Standing(LevelXml level, VisualTags kind) =>
        Items(level, kind).Count() + level.GiftBoxes.Sum(box => box.GiftBoxDrop.Where(gift => gift.ItemType == kind).Sum(gift => gift.AmountMin));

    static bool Dropped(LevelXml level, VisualTags kind) => level.LevelEmitters.Exists(emitter =>
        (emitter.EmitterItems.Count > 0 ? emitter.EmitterItems : level.LevelCommonEmitters).Exists(row => row.ItemType == kind && row.Amount > 0));

    /// A limit counts what stands on the board already.
    static int Limited(LevelXml level, VisualTags kind) => Dropped(level, kind)
        ? Math.Max(0, level.DropLimits.Where(limit => limit.ItemType == kind && limit.MaxOnField > 0).Sum(limit => limit.Total) - Standing(level, kind))
        : 0;
}
