using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The numbers under which things are counted for the statistics: combos, and the kinds of item whose sheets give one.
public static class M3AnalyticsId
{
    public const int Combo = 1;

    /// Both rockets share a number.
    public static IEnumerable<(ComponentType Type, int Id)> Counted(this ItemKinds kinds) => kinds.All
        .Where(kind => kind.Statistic > 0).OrderBy(kind => kind.Statistic)
        .Select(kind => (kind.Type!, kind.Statistic))
        .Prepend((ComponentType.Of<AnalyticComboComponent>(), Combo));

    /// 0 for a kind that is not counted.
    public static int GetAnalyticId(this ItemKinds kinds, ComponentType type) => kinds.Of(type)?.Statistic ?? 0;
}
