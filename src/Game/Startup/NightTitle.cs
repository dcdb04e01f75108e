using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Startup;

/// The first picture again, by night and without a sound: the game sleeps until somebody taps. Then it gets light, and the island is there.
public sealed class NightTitle : Component
{
    const float Appears = 2.5f, Dawn = 1;

    static readonly Color Night = Color.Parse("#5a5fb4"), NameAtNight = Color.Parse("#d4d2f6"), Starlight = Color.Parse("#dfe4ff"), Lamplight = Color.Parse("#ffb84d");

    /// What shines, as shares of the picture and in canvas units: the moon where the sun was, stars, and the ferry's windows.
    static readonly (string Picture, float X, float Y, float Size, Color Colour)[] Lights =
    [
        ("interface/moon", 0.083f, 0.93f, 120, Color.White),
        ("effects/glow", 0.03f, 0.72f, 12, Starlight), ("effects/glow", 0.15f, 0.86f, 16, Starlight), ("effects/glow", 0.2f, 0.95f, 10, Starlight),
        ("effects/glow", 0.14f, 0.63f, 10, Starlight), ("effects/glow", 0.3f, 0.97f, 14, Starlight), ("effects/glow", 0.46f, 0.62f, 12, Starlight),
        ("effects/glow", 0.52f, 0.55f, 9, Starlight), ("effects/glow", 0.6f, 0.66f, 15, Starlight), ("effects/glow", 0.7f, 0.58f, 10, Starlight),
        ("effects/glow", 0.72f, 0.95f, 13, Starlight), ("effects/glow", 0.97f, 0.92f, 15, Starlight), ("effects/glow", 0.95f, 0.6f, 11, Starlight),
        ("effects/glow", 0.854f, 0.6f, 90, Lamplight), ("effects/glow", 0.892f, 0.607f, 90, Lamplight),
    ];

    [Inject] readonly IScenes scenes = null!;
    [Inject] readonly Mixer mixer = null!;

    readonly Patch dark = new() { Color = Style.Dusk, TakesPointer = false };
    readonly Group way = new() { Opacity = 0 }, night = new();
    readonly Animator motion = new() { Unscaled = true };
    readonly Button wakes = new();
    Picture picture = null!, name = null!;

    public static SceneObject Build()
    {
        var title = new NightTitle();
        return StartPicture.Build(out title.picture, out title.name).With(title, title.motion, title.wakes,
            Mark("icon_right", "blue", 104).At(Anchors.BottomRight, -64, 64).With(title.way), new SceneObject("Dark", Area.Fill(), title.dark));
    }

    protected override void Created()
    {
        Brighten(0);
        var lights = new SceneObject("Lights", Area.Fill(), night);
        foreach (var (name, x, y, size, colour) in Lights)
            lights.Add(new SceneObject("Light", new Area(size, size), new Picture(name) { Color = colour, TakesPointer = false }).At(Anchors.At(x, y)));
        picture.Object.Add(lights);
        var layer = motion.Layer();
        layer.State("Night", new Clip("Night").Steps(does => wakes.Interactable = does, (0, false), (Appears, true))
            .Value(v => dark.Color = Style.Dusk.WithAlpha(v), (0, 1), (Appears, 0, Ease.Linear)).Value(v => way.Opacity = v, (0, 0), (Appears - 1, 0), (Appears, 1)));
        layer.State("Dawn", new Clip("Dawn").Value(v => way.Opacity = v, (0, 1), (Dawn / 2, 0)).Value(Brighten, (0, 0), (Dawn, 1)).AtEnd(Leave));
        wakes.Clicked = () =>
        {
            wakes.Interactable = false;
            motion.Play("Dawn");
        };
    }

    protected override void Destroyed() => mixer.Output.Volume = 1;

    void Brighten(float day)
    {
        (mixer.Output.Volume, night.Opacity) = (day, 1 - day);
        (picture.Color, name.Color) = (Color.Lerp(Night, Color.White, day), Color.Lerp(NameAtNight, Color.White, day));
    }

    void Leave()
    {
        Opening.Begin(Stage);
        scenes.Exploration();
    }
}
