using System.Numerics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// The colours of a figure that makes a bomb fly together into the cell where it will appear.
/// They stretch along their way: the view turns to the nearer axis, and its picture turns back, so that it stays upright.
public sealed class M3ColorItemCollectTween : Component
{
    /// How much longer a piece is half way.
    const float Stretch = 0.3f;

    M3ViewController view = null!;
    Vector2 originalPosition, targetPosition;
    float targetRotation;
    bool invertScaleXY;

    protected override void Created() => view = Object.Need<M3ViewController>();
    protected override void TurnedOn() => view.AnimControl.OnCollectVisual += Prepare;
    protected override void TurnedOff() => view.AnimControl.OnCollectVisual -= Prepare;

    void Prepare()
    {
        var world = view.World;
        view.IsFigure = world.TryGet<FigureRootComponent>(view.LinkedEntity, out var root) && world.Has<ItemSource>(root.FieldItem);
        view.IsFigureRoot = view.IsFigure && world.Has<ItemSource>(view.LinkedEntity);
        if (view.IsFigure)
            PrepareRootMotion(view.Positions.GetCellCenterPosition(root.Value));
    }

    void PrepareRootMotion(Vector2 target)
    {
        originalPosition = new(Object.Position.X, Object.Position.Y);
        targetPosition = target;
        (targetRotation, invertScaleXY) = Lean(target - originalPosition);
    }

    /// How far to turn so that the nearer axis of the piece points along the way, at most 45 degrees, and whether that axis is its height.
    internal static (float Turn, bool IsUpright) Lean(Vector2 way)
    {
        if (way == Vector2.Zero)
            return (0, false);
        var angle = MathF.Atan2(MathF.Abs(way.Y), MathF.Abs(way.X)) * (180 / MathF.PI);
        var turn = angle <= 45 ? angle : 90 - angle;
        return (way.X * way.Y < 0 ? -turn : turn, angle > 45);
    }

    /// From 0 at its own cell to 1 at the target.
    internal void Move(float way)
    {
        var place = Vector2.Lerp(originalPosition, targetPosition, way);
        Object.Position = new(place, Object.Position.Z);
        if (view.IsFigureRoot)
            return;
        var longer = 1 + Stretch * MathF.Sin(Math.Clamp(way, 0, 1) * MathF.PI);
        Object.Scale = invertScaleXY ? new(1 / longer, longer) : new(longer, 1 / longer);
        Object.Rotation = targetRotation;
        view.RootItem.Rotation = -targetRotation;
    }
}
