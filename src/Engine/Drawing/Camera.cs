using System.Numerics;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing;

/// Looks at the world from straight ahead. Its object's position is the middle of the view.
/// Works without a window too: the size of the screen is the input's.
public sealed class Camera : Component
{
    static readonly Rect WholeView = new(0, 0, 1, 1);

    /// The one whose view is the scene's: of those that draw on the screen, the first. None while there is none.
    public static Camera? Main(Stage stage)
    {
        Camera? main = null;
        var all = stage.All<Camera>();
        for (var i = 0; i < all.Count; i++) // asked in every frame: leaves nothing behind
            if (all[i] is Camera { Enabled: true, Target: null, IsAlive: true, Object.ActiveInTree: true } camera
                && (main is null || camera.DrawingOrder < main.DrawingOrder))
                main = camera;
        return main;
    }

    /// Half the height of the view, in world units.
    public float Size { get; set; } = 5;

    /// Later ones draw over earlier ones.
    public int DrawingOrder { get; set; }

    public LayerMask Sees { get; set; } = LayerMask.Everything;

    /// The part of the screen that it fills, from 0 to 1.
    public Rect Viewport { get; set; } = WholeView;

    /// What the view is cleared with; without a colour it draws over what is there.
    public Color? Background { get; set; }

    /// Draws into this every frame instead of the screen.
    public RenderTexture? Target { get; set; }

    // ---- Measures

    public Vector2 TargetSize => Target is { } target ? new Vector2(target.Width, target.Height) : Stage.Input.ScreenSize;

    /// In pixels of the screen or target.
    public Rect PixelRect => PixelRectIn(TargetSize);

    /// Width by height.
    public float Aspect => PixelRect is var view && view.Height > 0 ? view.Width / view.Height : 1;

    /// The view in world units.
    public Vector2 ViewSize => new(2 * Size * Aspect, 2 * Size);

    /// What can be seen, while the camera is not turned.
    public Rect WorldRect => Rect.Around(Centre, ViewSize);

    // ---- Places

    public Vector2 WorldToScreen(Vector2 world) => Vector2.Transform(world, ToPixels(TargetSize));
    public Vector2 WorldToScreen(Vector3 world) => WorldToScreen(new Vector2(world.X, world.Y));

    public Vector2 ScreenToWorld(Vector2 screen)
    {
        Matrix3x2.Invert(ToPixels(TargetSize), out var back);
        return Vector2.Transform(screen, back);
    }

    /// The nearest place on a whole pixel. What drifts slowly goes from one to the next: in between nothing has to be drawn.
    public Vector2 OnWholePixel(Vector2 world) => ScreenToWorld(Vector2.Round(WorldToScreen(world)));

    /// From world units to pixels of a target of this size, y up.
    public Matrix3x2 ToPixels(Vector2 targetSize)
    {
        var view = PixelRectIn(targetSize);
        var matrix = Matrix3x2.CreateTranslation(-Centre);
        if (Object.WorldRotation is var turn && turn != 0)
            matrix *= Matrix3x2.CreateRotation(-turn * (MathF.PI / 180));
        return matrix * Matrix3x2.CreateScale(view.Height / (2 * Size)) * Matrix3x2.CreateTranslation(view.Centre);
    }

    /// Draws once, now: into the target, only these layers, with one material for everything when given.
    /// Without a window nothing happens.
    public void Render(RenderTexture target, LayerMask? sees = null, Material? replacement = null, Color? background = null) =>
        Stage.Container.Find<Renderer>()?.Draw(this, target, sees ?? Sees, background ?? Background ?? Color.Clear, replacement);

    Vector2 Centre => Object.WorldPosition is var place ? new Vector2(place.X, place.Y) : default;

    internal bool FillsTarget => Viewport == WholeView;

    internal Rect PixelRectIn(Vector2 size) => new(Viewport.X * size.X, Viewport.Y * size.Y, Viewport.Width * size.X, Viewport.Height * size.Y);
}
