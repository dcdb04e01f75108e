namespace Cloudlift.Game.Match3;

// Bombs that go off fill a bar; a full bar pays out boosters, and after a victory stars.

/// One a level that has the bar: the energy that fills it.
public record struct AccumBonusDataComponent(float AmountEnergy);
/// One kind of booster that a full bar pays.
public record struct AccumBonusItemDataComponent(VisualTags BonusTag, int Count);

/// Set off by the player.
public record struct ABPlayerUsedComponent(VisualTags BonusTag);
/// Made by a colour bomb or a plane: gives no energy.
public struct ABRainbowIgnoreComponent;

/// What a bomb has given, on its way to the bar.
public record struct ABItemPreparedComponent(float Energy);
/// It is there.
public struct ABFlyPointReachedComponent;

/// Asks for a payout; stays until all boosters have landed.
public struct ABSpawnReadyComponent;
/// They are on their way.
public struct ABSpawnProcessingComponent;
