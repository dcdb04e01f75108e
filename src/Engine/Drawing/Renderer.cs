using System.Numerics;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Drawing;

/// Draws a stage: its cameras one after the other, then what lies over the whole screen.
/// Exists only where there is a device to draw with; the game never needs it.
public sealed class Renderer
{
    readonly Stage stage;
    readonly IDrawDevice device;
    readonly DrawList list = new();
    readonly DrawOrder drawables = new();
    readonly List<Camera> cameras = [];

    public Renderer(Stage stage, IDrawDevice device)
    {
        (this.stage, this.device) = (stage, device);
        foreach (var component in stage.FindAll<Component>())
            Join(component);
        stage.Joined += Join;
        stage.Left += Leave;
        stage.Moved += FindPlacesBelow;
        stage.Draw = DrawFrame;
        stage.Container.Bind(this);
        stage.Container.Bind(device);
    }

    /// Before any camera draws; a camera has an event of its own too.
    public event Action<Camera>? BeforeCamera;

    /// Quads and draw calls of the last picture of the window, for those who measure.
    public (int Triangles, int Commands) LastFrame { get; private set; }

    void DrawFrame()
    {
        LastFrame = default;
        var isFirst = true;
        for (var i = 0; i < cameras.Count; i++)
        {
            var camera = cameras[i];
            var background = camera.Background ?? (isFirst && camera.Target is null ? Color.Black : null);
            if (isFirst && camera.Target is null && !camera.FillsTarget)
                ClearWindow();
            isFirst &= camera.Target is not null;
            Draw(camera, camera.Target, camera.Sees, background, null);
        }
        DrawOverScreen(isFirst ? Color.Black : null);
    }

    internal void Draw(Camera camera, RenderTexture? target, LayerMask sees, Color? background, Material? replacement)
    {
        camera.RaiseBeforeDraw();
        BeforeCamera?.Invoke(camera);

        var size = target is null ? stage.Input.ScreenSize : new Vector2(target.Width, target.Height);
        list.Begin(size, camera);
        list.Replacement = replacement;
        if (!camera.FillsTarget)
        {
            list.ClipTo(camera.PixelRectIn(size));
            if (background is { } color)
            {
                list.Use(Texture.White);
                list.Quad(Matrix3x2.Identity, camera.PixelRectIn(size), default, new Look(color));
                background = null;
            }
        }
        list.Space = camera.ToPixels(size);
        var space = list.Space;
        foreach (var drawable in drawables.Sorted())
            if (drawable is { IsPart: false, IsOverScreen: false } && drawable.SeenBy.Meets(sees))
            {
                drawable.DrawInto(list);
                list.Space = space;
            }
        Send(target, background);
    }

    /// Nothing else draws on the part that a smaller view leaves.
    void ClearWindow()
    {
        list.Begin(stage.Input.ScreenSize);
        device.Draw(list, null, Color.Black);
    }

    void DrawOverScreen(Color? background)
    {
        list.Begin(stage.Input.ScreenSize);
        foreach (var drawable in drawables.Sorted())
            if (drawable is { IsPart: false, IsOverScreen: true })
            {
                drawable.DrawInto(list);
                list.Space = Matrix3x2.Identity;
            }
        if (list.Commands.Length > 0 || background is not null)
            Send(null, background);
    }

    void Send(RenderTexture? target, Color? background)
    {
        device.Draw(list, target, background);
        LastFrame = (LastFrame.Triangles + list.Indices.Length / 3, LastFrame.Commands + list.Commands.Length);
    }

    void Join(Component component)
    {
        if (component is Drawable drawable)
        {
            drawable.FindPlaceInTree();
            drawables.Add(drawable);
        }
        else if (component is Camera camera && !cameras.Contains(camera))
        {
            cameras.Add(camera);
            SortCameras();
        }
    }

    void Leave(Component component)
    {
        if (component is Drawable drawable)
            drawables.Remove(drawable);
        else if (component is Camera camera)
            cameras.Remove(camera);
    }

    static void FindPlacesBelow(SceneObject o)
    {
        for (var i = 0; i < o.Components.Count; i++)
            if (o.Components[i] is Drawable { IsListed: true } drawable)
                drawable.FindPlaceInTree();
        for (var i = 0; i < o.Children.Count; i++)
            FindPlacesBelow(o.Children[i]);
    }

    void SortCameras() => cameras.Sort(static (a, b) => a.DrawingOrder != b.DrawingOrder ? a.DrawingOrder.CompareTo(b.DrawingOrder) : a.Id.CompareTo(b.Id));
}
