namespace Cloudlift.Game.Match3;

/// The bombs that figures leave.
public sealed class BombSpawnSystem : BaseSpawnSystem<BombTarget>;
