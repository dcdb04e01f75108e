using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

/// The numbers under which things are counted for the statistics: combos, and the kinds of item whose sheets give one.
public static class M3AnalyticsId
{
    /// Both rockets share a number.
    public static readonly IReadOnlyDictionary<ComponentType, int> All = ItemKinds.All
        .Where(kind => kind.Statistic > 0).OrderBy(kind => kind.Statistic)
        .Select(kind => KeyValuePair.Create(kind.Type!, kind.Statistic))
        .Prepend(KeyValuePair.Create(ComponentType.Of<AnalyticComboComponent>(), 1))
        .ToDictionary();

    /// 0 for a kind that is not counted.
    public static int GetAnalyticId(ComponentType type) => All.GetValueOrDefault(type);
}
