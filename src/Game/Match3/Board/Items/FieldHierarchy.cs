namespace Cloudlift.Game.Match3;

/// Levels in a cell's stack: where several items share a cell, the highest one plays and the others wait beneath it.
public static class FieldHierarchy
{
    public const int
        LowLevelItem = 0,
        MidLevelItem = 1,
        SimpleItem = 2,
        FieldItem = 3,
        Cookie = 4,
        Box = 5,
        Ice = 6,
        Chain = 7,
        Sand = 8;
}
