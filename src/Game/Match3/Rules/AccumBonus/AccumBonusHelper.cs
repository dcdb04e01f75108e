namespace Cloudlift.Game.Match3;

/// What the bonus bar gets for what.
public static class AccumBonusHelper
{
    const int MostAtOnce = 9;

    /// Bombs only, and no more than find room.
    public static bool CanPay(AccumBonusItemScheme item) => GetPriceTag(item.bonusType) > 0 && item.count is >= 1 and <= MostAtOnce;

    /// The energy of a bomb.
    public static float GetPriceTag(VisualTags bomb) => bomb switch
    {
        VisualTags.RocketHorizontal or VisualTags.RocketVertical => 2,
        VisualTags.Boomerang => 3,
        VisualTags.Bomb => 4,
        VisualTags.Rainbow => 6,
        _ => 0,
    };
}
