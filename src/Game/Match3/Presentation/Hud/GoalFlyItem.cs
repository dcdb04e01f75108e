using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Entities;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Game.Match3;

/// One thing that flies to its goal, as large as on the board at first, as large as the goal's icon at the end.
/// It comes straight down on the icon, or up from a board below: so the number beside it can be read while it counts.
public sealed class GoalFlyItem(GoalFlight flight, SceneObject target) : Component, ILateUpdated
{
    [Inject] readonly Pictures pictures = null!;
    [Inject] readonly Board board = null!;
    [Inject(Optional = true)] readonly BoardCamera? view = null;
    [Inject(Optional = true)] readonly IGuiSoundDispatcher? sounds = null;

    // As a share of the flight.
    const float Lifting = 0.4f;

    /// How far below the upper edge of the window its way turns downwards.
    const float Edge = 70;

    /// How much lower than its neighbour's the bend of its way lies.
    const float Apart = 110;

    readonly Vector2[] points = new Vector2[4];
    Vector2 startSize, endSize;
    bool isFresco;

    protected override void Created()
    {
        var bolide = flight.Bolide;
        isFresco = bolide.ItemType == ComponentType.Of<FrescoItemComponent>();
        var camera = Camera.Main(Stage)!;
        var parent = Object.Parent!;
        // Large pictures don't begin in the middle of their own cell.
        var source = bolide.SpriteSource as M3ViewController;
        var start = parent.ToLocal(camera.WorldToScreen(source?.RootItem.WorldPosition ?? bolide.StartPosition));
        var unit = camera.PixelRect.Height / camera.ViewSize.Y / parent.WorldScale.Y;

        var picture = Object.Need<Picture>();
        picture.Sprite = source?.MainSprite ?? pictures[PictureOf(bolide)];
        startSize = picture.Sprite!.Size * unit;
        endSize = Area.Of(target).Size;

        var end = parent.ToLocal(target.ToWorld(Area.Of(target).Rect.Centre));
        // A curve with both control points at one height has three quarters of it as its highest point.
        var isBeside = view is { Free.X: > 0 };
        var turn = end + new Vector2(0, isBeside ? (Area.Of(parent).Rect.Top - Edge - end.Y) / 0.75f : (start.Y - end.Y) / 2);
        // Neighbours take slightly different ways, so that each can be seen.
        var row = (int)MathF.Floor(bolide.StartPosition.X + bolide.StartPosition.Y) % 3;
        (points[0], points[2], points[3]) = (start, turn, end);
        points[1] = new Vector2(float.Lerp(start.X, end.X, 0.45f), float.Lerp(start.Y, turn.Y, 0.8f) - Apart * row);
    }

    string PictureOf(in GoalBolide bolide) => bolide.ConditionalTag != VisualTags.None
        ? TrayViewStrategy.BerryOf(bolide.ConditionalTag)
        : board.Kinds.Of(bolide.ItemType)!.FlyingPicture;

    public void LateUpdate()
    {
        if (flight.IsOver)
        {
            sounds?.FireEvent(GuiSoundEvents.ItemCollect);
            Object.Destroy();
            return;
        }
        // A fresco is lifted out of the ground before it flies.
        var lift = isFresco ? Math.Min(flight.SeenProgress / Lifting, 1) : 0;
        var way = isFresco ? Math.Max(0, (flight.SeenProgress - Lifting) / (1 - Lifting)) : flight.SeenProgress;
        var area = Area.Of(Object);
        area.Size = Vector2.Lerp(startSize * (1 + 0.18f * lift * (2 - lift)) * (1 + 0.35f * MathF.Sin(MathF.Sqrt(way) * MathF.PI)), endSize, way);
        // Ever faster: those that arrive together don't pile up on the icon.
        Object.Position = new(BezierHelper.CubicBezier(way * MathF.Sqrt(way), points) + new Vector2(0, startSize.Y * 0.12f * lift * (1 - way)), 0);
    }
}
