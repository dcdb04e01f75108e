using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// One and the same interface in a wide, a usual and a nearly square window: all of it fits, and the corners stay corners.
sealed class WindowShapes : IGalleryPage
{
    static readonly (string Name, Rect View)[] Shapes =
    [
        ("Wide", new(0.01f, 0.515f, 0.98f, 0.47f)),
        ("Usual", new(0.01f, 0.015f, 0.47f, 0.47f)),
        ("Square", new(0.5f, 0.015f, 0.32f, 0.47f)),
    ];

    public IEnumerable<SceneObject> Build()
    {
        for (var i = 0; i < Shapes.Length; i++)
        {
            var camera = new Camera { Background = Color.Parse("#8fd3f4"), Viewport = Shapes[i].View, DrawingOrder = i };
            yield return new SceneObject($"{Shapes[i].Name} camera", camera) { Position = new(100 * i, 0, 0) };
            yield return new SceneObject(Shapes[i].Name, new Canvas { Space = CanvasSpace.Camera, Camera = camera }, Interface());
        }
    }

    static SceneObject Interface() => new("Interface", Area.Fill(),
        Row(Pill(200, Icon("items/hearts", 60), Value("5", color: Style.Light)), Pill(200, Icon("items/energy", 60), Value("42", color: Style.Light)), Pill(220, Icon("items/gold", 60), Value("1.2K", color: Style.Light)))
            .Corner(Anchors.TopLeft, 40),
        RoundButton("icon_pause", null, Style.Quiet).Corner(Anchors.TopRight, 40),
        Column(RoundButton("items/hammerBooster", null, Style.Quiet, 130), RoundButton("items/miniHammerBooster", null, Style.Quiet, 130), RoundButton("items/gloveBooster", null, Style.Quiet, 130))
            .Corner(Anchors.Right, 40),
        Button("Level 12", null).Corner(Anchors.BottomRight, 40),
        Panel("Goals", 760, 560, Title("Goals"), Row(Icon("board/chip_red", 130), Icon("board/Box", 130), Icon("board/chip_blue", 130)), Row(Value("12"), Value("3"), Value("20")),
            Button("Play", null, Style.Good)));
}
