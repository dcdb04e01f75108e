using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;

namespace Cloudlift.Gallery.Pages;

/// Text in both languages: sizes, outlines, marks, wrapping, fitting.
sealed class Letters : IGalleryPage
{
    static readonly Color Ink = Color.Parse("#6b4423");

    public IEnumerable<SceneObject> Build()
    {
        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#bfe3f7") });
        var text = new SceneObject("Text", new Area { Anchors = Anchors.Fill }, new Column { Spacing = 6, Padding = 40, Stretch = true });
        foreach (var size in (float[])[18, 24, 36, 54, 80])
            text.Add(Line($"{size}  Cloudlift: fly over islands.  Разгони облака, путник!", size));
        text.Add(new SceneObject("Outlined", new Area { Fit = Fit.Both }, new Label("Level 12  Уровень 12")
        {
            Font = Style.HeavyFont, FontSize = 110, Color = Color.White, OutlineWidth = 10, OutlineColor = Color.Parse("#e0702a"),
            ShadowOffset = new(0, -8), ShadowColor = Color.Parse("#a04a12"),
        }));
        text.Add(Line("<b>Heavy</b> words, <color=#e8562a>orange</color> ones, <size=150%>large</size> ones, and <sprite=board/chip_red> 12 <sprite=board/chip_blue> 3 in the line", 40));
        text.Add(new SceneObject("Sides", new Area(0, 220), new Row { Spacing = 30, Stretch = true },
            Box("Wrapped text keeps its lines about equally long, so that no word stands alone.", new(0.5f, 0.5f), 0),
            Box("Текст слева переносится по словам, а слишком длинный уменьшается, пока не поместится целиком в своё поле.", new(0, 1), 14),
            Box("1 234 567", new(1, 0), 0)));
        yield return new SceneObject("Canvas", new Canvas(), text);
    }

    static SceneObject Line(string text, float size) => new("Line", new Area { Fit = Fit.Both }, new Label(text) { Font = Style.Font, FontSize = size, Color = Ink });

    static SceneObject Box(string text, System.Numerics.Vector2 align, float smallest) => new("Box", new Area { Grow = 1 },
        new Patch { Color = Color.White.WithAlpha(0.6f) },
        new SceneObject("Text", Area.Fill(16), new Label(text) { Font = Style.Font, FontSize = 38, SmallestFontSize = smallest, Align = align, Color = Ink }));
}
