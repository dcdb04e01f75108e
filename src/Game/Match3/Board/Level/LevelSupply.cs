namespace Cloudlift.Game.Match3;

/// How much of a kind a level can yield for a goal. The sheet of each kind says which of these holds for it.
static class LevelSupply
{
    public const int NoEnd = int.MaxValue;

    /// On the board at the start, or out of gift boxes. This is the usual way.
    public static int Standing(LevelXml level, VisualTags kind) =>
        Items(level, kind).Count() + Sum(level.GiftBoxes.SelectMany(box => box.GiftBoxDrop).Where(gift => gift.ItemType == kind).Select(gift => gift.AmountMin));

    /// For those that pay layer by layer.
    public static int LayersStanding(LevelXml level, VisualTags kind) => Sum(Items(level, kind).Select(item => item.Layer + 1));

    /// For goals that count what is left, whatever number they name; or every hit.
    public static int EndlessOnceStanding(LevelXml level, VisualTags kind) => Standing(level, kind) > 0 ? NoEnd : 0;

    public static int StandingOrDropped(LevelXml level, VisualTags kind) => Dropped(level, kind) ? NoEnd : Standing(level, kind);

    /// A limit counts what stands on the board already.
    public static int StandingOrLimited(LevelXml level, VisualTags kind)
    {
        var standing = Standing(level, kind);
        return Dropped(level, kind)
            ? Math.Max(standing, Sum(level.DropLimits.Where(limit => limit.ItemType == kind && limit.MaxOnField > 0).Select(limit => limit.Total)))
            : standing;
    }

    /// Matches make it.
    public static int Endless(LevelXml level, VisualTags kind) => NoEnd;

    public static int None(LevelXml level, VisualTags kind) => 0;

    /// Numbers may be anything in a level that nobody has checked.
    static int Sum(IEnumerable<int> amounts) => (int)Math.Clamp(amounts.Sum(amount => (long)amount), 0, NoEnd / 2);

    static IEnumerable<FieldComponentScheme> Items(LevelXml level, VisualTags kind) => level.LevelFieldItems.Where(item => item.ItemType == kind);

    static bool Dropped(LevelXml level, VisualTags kind) => level.LevelEmitters.Exists(emitter =>
        (emitter.EmitterItems.Count > 0 ? emitter.EmitterItems : level.LevelCommonEmitters).Exists(row => row.ItemType == kind && row.Amount > 0));
}
