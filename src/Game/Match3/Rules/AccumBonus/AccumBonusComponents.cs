namespace Cloudlift.Game.Match3;

// Bombs the player sets off fill a bar (AB); a full bar pays out boosters.

/// The energy of one payout.
public record struct AccumBonusDataComponent(float AmountEnergy);
/// One booster kind of a payout.
public record struct AccumBonusItemDataComponent(VisualTags BonusTag, int Count);

/// Set off by the player.
public record struct ABPlayerUsedComponent(VisualTags BonusTag);
/// Made by a colour bomb or a plane: gives no energy.
public struct ABRainbowIgnoreComponent;
public record struct ABItemPreparedComponent(VisualTags Tag, float Weight);
public struct ABItemNeedCountComponent;
/// The bomb's point is on its way to the bar; also on the point.
public struct ABPointSentComponent;
public struct ABFlyPointReachedComponent;
public struct ABItemCountedComponent;

// A payout.

public struct ABSpawnReadyComponent;
public struct ABSpawnProcessingComponent;
public struct ABSpawnProcessedComponent;
