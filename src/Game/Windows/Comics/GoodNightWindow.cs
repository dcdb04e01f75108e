using System.Numerics;
using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Mathematics;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Sound;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// The story's last picture has no words: those are the player's. Who stays five more minutes is on the island again.
/// Who says good night falls asleep: the light draws back to the lamp, which burns a while longer, and then comes the title.
public sealed class GoodNightWindow : Dialog, ILateUpdated
{
    const string LastPicture = "night_2";

    /// Where its lamp burns, and how large its light is: shares of its width and height from its middle, and of its height.
    static readonly Vector2 Lamp = new(-0.114f, 0.226f);
    const float LampLight = 0.045f, Halo = 0.34f;

    static readonly Color Lamplight = Color.Parse("#ffb04a");

    /// Seconds: the picture alone; how long eyes take to fall shut; how long the lamp is still seen.
    const float Looks = 1.6f, FallsAsleep = 4.5f, LampBurns = 3, GoesOut = 1.2f;

    [Inject] readonly IScenes scenes = null!;
    [Inject] readonly Mixer mixer = null!;

    readonly Group answers = new() { Opacity = 0 }, dark = new() { Opacity = 0 };
    readonly Animator falling = new() { Unscaled = true };
    StoryPage page = null!;
    TutorialProjector light = null!;
    Resource<Sprite>? picture;
    /// In the dark the lamp has a halo.
    readonly Picture halo = new("effects/glow") { TakesPointer = false };
    /// What is still lit, in lamp lights.
    float lit;
    bool isTitleNext;

    /// The island isn't seen again today.
    public bool IsNight { get; private set; }

    /// All of the picture, with nothing of the island behind it.
    public bool IsSeen { get; private set; }

    /// The statistics know it as what it is, a story in pictures.
    protected internal override DialogType DialogType => DialogType.ComicsWindow;
    protected internal override bool UseDefaultBackground => false;
    protected override GuiSoundEvents OpenSound => GuiSoundEvents.Page;
    protected override GuiSoundEvents CloseSound => GuiSoundEvents.Page;

    protected internal override SceneObject Build()
    {
        var group = new Group();
        var buttons = Column(BigButton("ENDING_STAY", Close), Button("ENDING_LEAVE", Sleep)).Corner(Anchors.Bottom, 36);
        return new(nameof(GoodNightWindow), Area.Fill(), group, WindowMotion.Fade(group, 0.8f, 0.5f), this, new Patch { Color = Style.Dusk },
            StoryPage.Build(out page), buttons.With(answers),
            new SceneObject("Dark", Area.Fill(), dark, falling, TutorialProjector.Build(1, isSoft: true).As(out light), new SceneObject("Halo", new Area(), halo)));
    }

    protected override void Created()
    {
        page.Load(LastPicture, loaded =>
        {
            picture = loaded;
            page.Sprite = loaded.Instance;
        });
        var layer = falling.Layer();
        layer.State("Looks", new Clip("Looks").Steps(does => answers.Interactable = does, (0, false), (Looks, true))
            .Value(v => answers.Opacity = v, (0, 0), (Looks, 0), (Looks + 0.8f, 1))).Then("Awake");
        layer.State("Awake");
        const float Alone = FallsAsleep + LampBurns;
        layer.State("Sleeps", new Clip("Sleeps")
            .Value(v => answers.Opacity = v, (0, 1), (0.5f, 0))
            .Value(v => dark.Opacity = v, (0, 0), (FallsAsleep * 0.7f, 1))
            .Value(v => lit = v, (0, 56), (FallsAsleep, 1, Ease.Out), (Alone, 1), (Alone + GoesOut, 0, Ease.In))
            .Value(v => halo.Color = Lamplight.WithAlpha(v), (0, 0), (FallsAsleep * 0.6f, 0), (FallsAsleep, 0.5f), (FallsAsleep + 1, 0.4f), (FallsAsleep + 2, 0.5f), (Alone, 0.4f), (Alone + GoesOut, 0))
            .Value(v => mixer.Output.Volume = v, (0, 1), (Alone, 0, Ease.Linear))
            .At(Alone + GoesOut + 0.4f, ToTitle));
    }

    protected override void Shown() => IsSeen = true;

    /// Sounds stay away on the title.
    protected override void Destroyed()
    {
        picture?.Dispose();
        if (IsNight && !isTitleNext)
            mixer.Output.Volume = 1;
    }

    void ILateUpdated.LateUpdate()
    {
        if (!IsNight)
            return;
        var (at, size) = (page.PlaceOf(Lamp), page.Size.Y);
        light.SpriteProjector(ProjectorType.Circle, Rect.Around(at, new(size * LampLight * lit)));
        var around = Area.Of(halo.Object);
        (around.Offset, around.Size) = (at, new(size * Halo));
    }

    public void Sleep()
    {
        IsNight = true;
        answers.TakesPointer = false;
        falling.Play("Sleeps");
    }

    void ToTitle()
    {
        isTitleNext = true;
        scenes.Title();
    }
}
