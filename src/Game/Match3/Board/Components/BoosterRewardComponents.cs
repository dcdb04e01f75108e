using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// What the level says about start boosters on a cell: Allow comes first, Protect last.
public enum BoosterSpawnFlags { Undefined, Allow, Protect }

public record struct BoosterSpawnFlagComponent(BoosterSpawnFlags Value);

/// A start booster that waits for its place.
public record struct BoosterRewardComponent(BoosterType TypeInfo);
/// An item bought with extra moves that waits for its place.
public record struct RebuyRewardComponent(RebuyRewardType TypeInfo);
/// This item is being replaced by one of them.
public struct BoosterRewardSpawnComponent;
/// They may turn into bombs now.
public struct BoosterRewardReadyComponent;
