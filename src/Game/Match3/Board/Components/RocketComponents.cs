using System.Numerics;

namespace Cloudlift.Game.Match3;

public record struct RocketComponent(bool IsVertical);

/// A fired rocket: after the delay two bolides leave from here, one each way.
public record struct RocketBulletSpawner(Cell Direction, Vector3 Position, float Delay, int Source);

/// The bolide as the rules see it. It lives for part of a frame.
public record struct RocketBolideComponent(int Index, Cell Direction, int SourceId)
{
    public readonly bool IsVertical => Direction != Cell.Left && Direction != Cell.Right;
}

/// The bolide as the player sees it. Carpet and walls follow it on its way.
public record struct RocketBolideVisualComponent(int Index, Cell Direction);
/// Where the visible bolide ends, far off the screen.
public record struct RocketInfoComponent(Cell DestroyPosition);
/// The last cell it has passed.
public record struct BolideLastPosition(Cell Position);
public struct JustStarted;
