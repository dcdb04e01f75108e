using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Gallery.Pages;

/// The looks that a picture can have without leaving its batch: a row for each, growing from left to right.
public sealed class Sprites : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;

    static readonly (string Picture, Action<Drawable, float> Look)[] Rows =
    [
        ("board/chip_blue", (d, share) => d.Opacity = share * 2),
        ("board/chip_red", (d, share) => d.Grey = share),
        ("board/chip_green", (d, share) => d.Tint = Color.Lerp(Color.White, Color.Parse("#ff8060"), share)),
        ("board/chip_yellow", (d, share) => d.Fill = Color.White.WithAlpha(share)),
        ("board/chip_violet", (d, share) => d.Dimming = Color.Parse("#102040").WithAlpha(share)),
        ("board/chip_cyan", (d, share) => d.Glow = share),
    ];

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Size = 3.6f, Background = Color.Parse("#4a6a96") });
        for (var row = 0; row < Rows.Length; row++)
            for (var column = 0; column < 11; column++)
            {
                var (picture, look) = Rows[row];
                var chip = new SpriteRenderer(pictures[picture]);
                look(chip, column / 10f);
                yield return new SceneObject(picture, chip) { Position = new(column - 5, 2.75f - row * 1.1f, 0) };
            }
    }
}
