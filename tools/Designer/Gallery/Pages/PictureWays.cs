/*
 * Lays out a sheet of samples for the picture widgets on one canvas: fills, stretched panels, line
 * joins, fitting, opacity and tints. A second camera looks at two chips set apart from the sheet
 * and draws them into a texture, which a widget in the middle row then shows. The row of fills is
 * made first and filled in a loop; the other rows are written in place.
 */
using System.Numerics;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// Ways to show a picture: partly filled, stretched by its edges, what a camera sees, with a line around it, faded, grey.
sealed class PictureWays : IGalleryPage
{
    [Inject] readonly Pictures pictures = null!;

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#ffefd6") });
        // The chips stand around x = 50, where the second camera looks, far from the main camera,
        // which is given no position.
        yield return new SceneObject("Chips", new SpriteRenderer(pictures["board/chip_red"])) { Position = new(50, 1, 0), Scale = new(2) };
        yield return new SceneObject("Below", new SpriteRenderer(pictures["board/chip_blue"])) { Position = new(51, -1, 0), Scale = new(2) };
        // Kept in a variable because the sheet below needs its Target: camera and widget must
        // share the same texture.
        var eye = new Camera { Size = 2.5f, Background = Color.Parse("#8fd3f4"), Target = new RenderTexture("Seen", 400, 400) };
        yield return new SceneObject("Eye", eye) { Position = new(50, 0, 0) };

        // Each sample is two stars on top of each other: a faint whole one, and over it the part
        // that FillAmount leaves.
        var fills = Row();
        // The cast gives the list its type; a collection expression in a foreach has none of its
        // own.
        foreach (var (way, amount) in ((FillWay, float)[])[(FillWay.Radial, 0.1f), (FillWay.Radial, 0.35f), (FillWay.Radial, 0.8f), (FillWay.Horizontal, 0.6f), (FillWay.Vertical, 0.6f)])
            fills.With(new SceneObject("Fill", new Area(180, 180),
                new Picture("interface/star_full") { Color = Color.White.WithAlpha(0.25f) },
                new Picture("interface/star_full") { FillAmount = amount, FillWay = way }));

        yield return new SceneObject("Canvas", new Canvas(), new SceneObject("Rows", Area.Fill(), new Column { Spacing = 40 },
            fills,
            Row(Panel("Small", 160, 160), Panel("Flat", 420, 140), Panel("High", 160, 320),
                new SceneObject("Seen", new Area(320, 320), new RawPicture { Texture = eye.Target }),
                new SceneObject("Loop", new Area(300, 300), Star(LineJoin.Miter)),
                new SceneObject("Loop", new Area(300, 300), Star(LineJoin.Bevel))),
            Row(new SceneObject("Own size", new Area { Fit = Fit.Both }, new Picture("interface/chest")), Icon("chest", 160),
                new SceneObject("Half", new Area(160, 160), new Group { Opacity = 0.5f }, Icon("chest", 160)),
                new SceneObject("Grey", new Area(160, 160), new Picture("interface/chest") { Grey = 1 }),
                new SceneObject("Red", new Area(160, 160), new Picture("interface/chest") { Fill = Color.Parse("#ff204080") }),
                new SceneObject("Wide", new Area(300, 160), new Patch { Color = Color.White }, new Picture("interface/chest") { KeepsAspect = true }))));
    }

    /// <summary>
    /// The same star is drawn with both joins, since its sharp points show the difference best: a
    /// miter runs to a tip, a bevel is cut off.
    /// </summary>
    static Loop Star(LineJoin join)
    {
        var loop = new Loop { Width = 18, Join = join, Color = Style.Main.Outline };
        // These points live on the stack and end with the method, so they are handed to the loop
        // before it returns.
        Span<Vector2> points = stackalloc Vector2[10];
        for (var i = 0; i < points.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / points.Length);
            // Sine is x and cosine is y, so the star begins at the top and runs clockwise. Even
            // points are tips at 135, odd ones notches at 70: point 0 is (0, 135), point 1 about
            // (41, 57).
            points[i] = new Vector2(sin, cos) * (i % 2 == 0 ? 135 : 70);
        }
        loop.SetPoints(points);
        return loop;
    }
}
