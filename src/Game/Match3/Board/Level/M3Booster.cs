using Cloudlift.Game.Library;

namespace Cloudlift.Game.Match3;

/// How a booster came into the level: chosen at its start, free for a time, or used from the panel.
public enum BoosterUsePlace { Start, Time, InGame }

/// A booster chosen for the level.
public readonly record struct M3Booster(BoosterType BoosterId, BoosterUsePlace UsePlace)
{
    /// It becomes an item on the board. The others help in their own way.
    public bool IsUsedOnField => BoosterId != BoosterType.PlaneBoosterComponent;
}
