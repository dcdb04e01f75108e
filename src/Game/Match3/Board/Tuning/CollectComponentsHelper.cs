namespace Cloudlift.Game.Match3;

/// The usual collect requests, ready to be put on an item.
public sealed class CollectComponentsHelper
{
    public const float ShortDelay = 0.05f;
    public const float DefaultDelay = 0.2f;

    /// What matches, bombs, combos and obstacles put on most items.
    public CollectHandlerComponent WithShortDelay { get; private set; } = new(ShortDelay);
    public CollectHandlerComponent WithMinimalDelay { get; private set; } = new(0.01f);

    /// How long an obstacle that lost a layer is spared.
    public CollectCooldown CollectCooldownDefault { get; private set; } = new(DefaultDelay);

    internal void Read(Match3SettingsHelper settings)
    {
        WithShortDelay = new(settings.GetParam(M3Setting.CollectDelayShort));
        WithMinimalDelay = new(settings.GetParam(M3Setting.CollectDelayMinimal));
        CollectCooldownDefault = new(settings.GetParam(M3Setting.CollectCoolDownDelay));
    }
}
