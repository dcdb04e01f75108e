using System.Numerics;

namespace Cloudlift.Game.Match3;

/// <param name="StartCount">made while the board is built</param>
/// <param name="MaxCount">kept for the next use</param>
/// <param name="Mandatory">made ahead even when the level does not hold the kind</param>
public readonly record struct PoolInitParams(int StartCount, int MaxCount, bool Mandatory);

/// A board effect that an <see cref="ObjectPool"/> hands out.
public interface IPoolAnimation
{
    AnimationId Id { get; }

    /// Seconds until it is given back.
    float AnimationLength { get; }
    bool IsAvailable { get; }

    /// Out of the pool, to this place in the world.
    void Init(Vector3 position);

    /// Plays it there.
    void Run(Match3AnimationContext context) { }

    /// Goes along with something that flies.
    void Init(Match3AnimationContext context, in BolideInfo bolide) { }
    void UpdatePosition(Vector3 position);

    /// Back into the pool: hidden and free.
    void Release();

    /// Gone for good.
    void Destroy();
}
