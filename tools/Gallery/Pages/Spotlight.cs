using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery.Pages;

/// Shade over the whole view with a hole in the shape of a picture, as the first steps of a player use it.
public sealed class Spotlight : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 4.5f, Background = Color.Parse("#4a6a96") });
        for (var i = 0; i < 84; i++)
            yield return new SceneObject("Piece", new SpriteRenderer(pictures[i % 5 == 0 ? "board/chip_red" : i % 3 == 0 ? "board/chip_blue" : "board/chip_green"]))
            {
                Position = new(i % 12 * 1.2f - 6.6f, i / 12 * 1.2f - 3.6f, 0),
            };

        // The hole is 400 x 200 pixels of a screen of 1280 x 720; its mask has round corners a quarter wide.
        var shade = new Material("spotlight");
        shade.Set("_MaskTex", RoundMask());
        shade.Set("_MaskTex_ST", new Vector4(1280 / 400f, 720 / 200f, -440 / 400f, -260 / 200f));
        shade.Set("_MaskTex_SliceX", new Vector4(0.4f, 0.4f, 400 / 64f, 1));
        shade.Set("_MaskTex_SliceY", new Vector4(0.4f, 0.4f, 200 / 64f, 1));
        yield return new SceneObject("Shade", new SpriteRenderer(new Sprite(Texture.White) { PixelsPerUnit = 1 })
        {
            Material = shade, Size = new(20, 10), Tint = Color.Parse("#0a1430c0"), SortingOrder = 5,
        });
    }

    static Texture RoundMask()
    {
        const int Size = 64, Round = 24;
        var texture = Texture.FromPixels("Mask", Size, Size);
        for (var y = 0; y < Size; y++)
            for (var x = 0; x < Size; x++)
            {
                var beyond = Vector2.Max(Vector2.Abs(new Vector2(x, y) - new Vector2(31.5f)) - new Vector2(32 - Round), Vector2.Zero);
                texture.Pixels![(y * Size + x) * 4 + 3] = (byte)(255 * Math.Clamp(Round - beyond.Length(), 0, 1));
            }
        return texture;
    }
}
