using System.Numerics;
using Cloudlift.Engine.Entities;

namespace Cloudlift.Game.Match3;

// Pictures that no rule waits for. Each interface is one thing to draw; without anybody to draw it, nothing happens.

public interface IEffectViews
{
    /// An explosion, or a hit on an obstacle: the kind, its variant and where.
    void RunAnimation(in AnimationData data) { }
}

public interface ITrailViews
{
    /// Called every frame in which bolides of a kind fly, with all of them by their number.
    void RunBolideTrailAnimation(Dictionary<int, BolideInfo> bolides, ComponentType kind) { }
}

public interface IBeamViews
{
    /// The colour bomb's rays, in the order of the targets, within the duration.
    void CreateAndPlay(IReadOnlyCollection<AnimationTarget> targets, VisualTags targetTag, Vector3 position, float duration) { }
}

public interface IWallViews
{
    void AddWall(in WallComponent wall, IItemView view) { }
    void RemoveWall(in WallComponent wall) { }
}

public interface IFieldEffectViews
{
    /// Draws the ground of an effect anew, under exactly these cells. Only sand has one: each piece of carpet is a view of its place.
    void CalcMesh(FieldEffectType type, HashSet<Cell> cells) { }
}

public interface IBannerViews
{
    /// "No moves": the board is about to be mixed.
    void ShowHintAnim() { }
}

public readonly record struct AnimationData(AnimationId Id, Vector3 StartPosition);

/// The angle is in radians.
public readonly record struct BolideInfo(int IndexBolide, Vector3 Position, float Angle);

/// One target of a beam: when the ray reaches it, and the bomb it turns into, if any.
public readonly record struct AnimationTarget(float Delay, ComponentType? AnimationType, IItemView TargetView);
