using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Map.Field;

namespace Cloudlift.Game.Map.Ground;

/// Land, and whatever lies on it for good, is costly to draw. So it is painted once and is a plain picture from then on: what is
/// in view at once, the rest part by part in the frames that follow. Large screens get what is in view once more, as sharp as they are.
public sealed class LandPainting(IslandShape shape, SceneObject subjects) : Component, ILateUpdated
{
    const int LargestTexture = 4096;
    const float Part = 4;

    /// As sharp as the screen shows it from the usual height: pixels for a unit.
    const float Finest = 160, Coarsest = 96, UsualView = 7.2f;

    /// Seen by this painter alone.
    public static readonly LayerMask Painter = new(1u << 30);

    [Inject] readonly CloudTilemapController clouds = null!;

    readonly List<Rect> unpainted = [];
    readonly SceneObject easel = new("Easel", new Camera { Enabled = false });
    RenderTexture picture = null!;
    SharpGround ground = null!;
    Func<Rect, bool> isSeen = null!;
    Rect canvas, lastView;
    bool isFirst = true, isSharp;

    protected override void Created()
    {
        var area = shape.Area;
        // Whole pixels for a unit and for each part: no line shows where they meet, not even in a shadow that falls on the water.
        var perUnit = MathF.Floor(Math.Min(Math.Clamp(Stage.Input.ScreenSize.Y / UsualView, Coarsest, Finest),
            LargestTexture / Math.Max(area.Width, area.Height)));
        picture = new("Land", (int)(area.Width * perUnit), (int)(area.Height * perUnit));
        canvas = new(area.X, area.Y, picture.Width / perUnit, picture.Height / perUnit);
        for (var y = canvas.Y; y < canvas.Top; y += Part)
            for (var x = canvas.X; x < canvas.Right; x += Part)
                if (new Rect(x, y, Math.Min(Part, canvas.Right - x), Math.Min(Part, canvas.Top - y)) is var part && shape.HasLand(part))
                    unpainted.Add(part);
        picture.Coverage = shape.Ground;
        foreach (var thing in subjects.CollectBelow<SpriteRenderer>())
            if (thing.Material is null)
                NoteAt(thing);
        subjects.Active = false;
        Object.Add(subjects);
        Object.Add(easel);
        ground = new(picture, canvas, shape.Ground) { SortingOrder = MapOrder.Ground + 1 };
        Object.Add(new SceneObject("Picture", ground));
        isSeen = part => shape.HasLand(part) && !IsCovered(part);
        clouds.OnOpenCloudRegion += LookAgain;
        WhenGone(() => clouds.OnOpenCloudRegion -= LookAgain);
    }

    void LookAgain(CloudRegion region) => isSharp = false;

    protected override void Destroyed() => picture.Dispose();

    /// Shadows fall on the water too.
    void NoteAt(SpriteRenderer thing)
    {
        var (area, place) = (shape.Area, Placed(thing));
        var scale = new Vector2(shape.Ground.Columns, shape.Ground.Rows) / area.Size;
        var (left, right) = ((int)((place.X - area.X) * scale.X), (int)((place.Right - area.X) * scale.X));
        var (top, low) = ((int)((area.Top - place.Top) * scale.Y), (int)((area.Top - place.Y) * scale.Y));
        for (var y = Math.Max(top, 0); y <= low && y < shape.Ground.Rows; y++)
            for (var x = Math.Max(left, 0); x <= right && x < shape.Ground.Columns; x++)
                shape.Ground.Row(y)[x] |= Coverage.Colour;
    }

    static Rect Placed(SpriteRenderer thing)
    {
        var (bounds, at) = (thing.Bounds, thing.Object.WorldMatrix);
        var (a, b) = (Vector2.Transform(bounds.Min, at), Vector2.Transform(bounds.Max, at));
        return Rect.Between(Vector2.Min(a, b), Vector2.Max(a, b));
    }

    void ILateUpdated.LateUpdate()
    {
        if (Camera.Main(Stage) is not { } camera)
            return;
        if (isFirst)
            easel.Need<Camera>().Render(picture, LayerMask.Nothing, background: Color.Clear);
        var view = camera.WorldRect;
        // Not while the map is moved: nobody sees how sharp it is then, but a jerk.
        var isResting = view == lastView;
        (lastView, isSharp) = (view, isSharp && isResting);
        if (unpainted.Count > 0)
            PaintNext(view);
        else if (isResting && !isSharp)
            Sharpen(camera);
    }

    /// One piece in a frame.
    void Sharpen(Camera view)
    {
        if (ground.FindNext(view, isSeen) is not var (piece, place))
        {
            isSharp = true;
            return;
        }
        subjects.Active = true;
        easel.Position = new(place.Centre, 0);
        var camera = easel.Need<Camera>();
        (camera.Size, camera.Viewport) = (place.Height / 2, new(0, 0, 1, 1));
        camera.Render(piece, Painter, background: Color.Clear);
        subjects.Active = false;
    }

    void PaintNext(Rect view)
    {
        var due = unpainted.FindAll(part => part.Overlaps(view) && !IsCovered(part));
        // One more in a frame: nobody feels it, and when clouds part or the map is moved it is there.
        if (due.Count == 0 && !isFirst)
            due.Add(unpainted.MinBy(part => Vector2.DistanceSquared(part.Centre, view.Centre)));
        Paint(due);
        isFirst = false;
    }

    /// Nobody sees what lies under clouds.
    bool IsCovered(Rect part)
    {
        const float Step = 0.5f;
        var box = shape.Area;
        for (var y = part.Y - Step; y <= part.Top + Step; y += Step)
            for (var x = part.X - Step; x <= part.Right + Step; x += Step)
                if (!clouds.IsCovered(ExplorationTilePosition.WorldToCell(Vector2.Clamp(new(x, y), box.Min + Vector2.One, box.Max - Vector2.One))))
                    return false;
        return true;
    }

    void Paint(List<Rect> parts)
    {
        if (parts.Count == 0)
            return;
        var camera = easel.Need<Camera>();
        subjects.Active = true;
        foreach (var part in parts)
        {
            easel.Position = new(part.Centre, 0);
            camera.Size = part.Height / 2;
            camera.Viewport = new((part.X - canvas.X) / canvas.Width, (part.Y - canvas.Y) / canvas.Height,
                part.Width / canvas.Width, part.Height / canvas.Height);
            camera.Render(picture, Painter);
            unpainted.Remove(part);
        }
        subjects.Active = false;
    }
}
