using System.Numerics;
using Cloudlift.Game.Map.Objects;

namespace Cloudlift.Game.Map.Targets;

/// What can be reached comes first, then what is near.
public sealed class NavigationTargetComparer(Vector2 playerPosition) : IComparer<ITargetPointControl>
{
    public int Compare(ITargetPointControl? one, ITargetPointControl? other) => (one, other) switch
    {
        (null, null) => 0,
        (null, _) => 1,
        (_, null) => -1,
        _ when one.TargetIsAvailable != other.TargetIsAvailable => one.TargetIsAvailable ? -1 : 1,
        _ => Vector2.DistanceSquared(playerPosition, one.TargetPosition).CompareTo(Vector2.DistanceSquared(playerPosition, other.TargetPosition)),
    };
}
