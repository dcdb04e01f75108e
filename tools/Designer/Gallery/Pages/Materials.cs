using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery.Pages;

/// What looks cannot do: each material of content/shaders on a few pieces.
/// Above: rims of light, fill and light. Below: a spotlight, night with a lamp in it, a meadow seen through a texture.
public sealed class Materials : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;

    static readonly LayerMask Lights = new(2), Fresco = new(4), Plain = LayerMask.Default;

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 4.5f, Background = Color.Parse("#4a6a96"), Sees = Plain });

        for (var i = 0; i < 5; i++)
        {
            var glow = new Material("glow");
            glow.Set("_GlowColor", Color.Parse("#fff2a0"));
            glow.Set("_GlowWidth", 4 + i * 4f);
            yield return Piece("board/Donut", -6.6f + i * 1.4f, 3, glow);

            var fill = new Material("fill");
            fill.Set("_FillColor", Color.Parse("#20c0ff").WithAlpha(i / 5f));
            fill.Set("_LightColor", Color.Parse("#ffe080").WithAlpha(i / 8f));
            yield return Piece("board/GiftBox_1", 1 + i * 1.4f, 3, fill);
        }

        foreach (var part in Night(new Vector2(-3.9f, -1.2f)))
            yield return part;
        foreach (var part in Window(new Vector2(3.9f, -1.2f)))
            yield return part;
    }

    SceneObject Piece(string picture, float x, float y, Material? material = null, int order = 0) =>
        new(picture, new SpriteRenderer(pictures[picture]) { Material = material, SortingOrder = order }) { Position = new(x, y, 0), Scale = new(1.2f) };

    /// Lamps are drawn into a texture that begins as dark as the night; it is then multiplied over the scene.
    IEnumerable<SceneObject> Night(Vector2 centre)
    {
        for (var i = 0; i < 15; i++)
            yield return Piece("board/Box_1", centre.X + (i % 5 - 2) * 1.2f, centre.Y + (i / 5 - 1) * 1.3f);
        var light = new RenderTexture("Light", 640, 420);
        yield return new SceneObject("Lights", new Camera { Size = 2.1f, Target = light, Sees = Lights, Background = Color.Parse("#303a70") })
        {
            Position = new(centre, 0),
        };
        foreach (var (x, size, color) in new[] { (-1.6f, 2.4f, "#b0a078"), (1.7f, 1.7f, "#b05020") })
            yield return new SceneObject("Lamp", new SpriteRenderer(pictures["effects/disc"]) { SeenBy = Lights, Glow = 1, Tint = Color.Parse(color) })
            {
                Position = new(centre.X + x, centre.Y, 0), Scale = new(size),
            };
        yield return new SceneObject("Shade", new SpriteRenderer(new Sprite(light))
        {
            Material = new Material("picture") { Blend = Blend.Multiply }, SortingOrder = 5,
        }) { Position = new(centre, 0) };
    }

    /// A camera looks at pieces elsewhere; its texture hangs here like a picture, greyed at the left.
    IEnumerable<SceneObject> Window(Vector2 centre)
    {
        var view = new RenderTexture("View", 640, 420);
        var far = new Vector2(500, 0);
        yield return new SceneObject("Far camera", new Camera { Size = 2.1f, Target = view, Sees = Fresco, Background = Color.Parse("#8fd45f") })
        {
            Position = new(far, 0), Rotation = 8,
        };
        foreach (var (x, picture) in new[] { (-2f, "board/Bush"), (0f, "board/FlowerBed"), (2f, "board/wheel_vase_3") })
            yield return new SceneObject(picture, new SpriteRenderer(pictures[picture]) { SeenBy = Fresco }) { Position = new(far.X + x, far.Y, 0), Scale = new(1.8f) };
        yield return new SceneObject("View", new SpriteRenderer(new Sprite(view))) { Position = new(centre, 0) };
        yield return new SceneObject("Old view", new SpriteRenderer(new Sprite(view, new PixelRect(0, 0, 320, 420)) { Pivot = new(1, 0.5f) })
        {
            Grey = 1, SortingOrder = 1,
        }) { Position = new(centre, 0) };
    }
}
