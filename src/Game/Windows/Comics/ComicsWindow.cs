using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// A story in pictures of the current episode; a tap turns the page, the last one closes the book.
/// A picture that is missing is passed over.
public sealed class ComicsWindow(IReadOnlyList<string> images, bool isThereAtOnce = false) : Dialog
{
    const float FadeTime = 0.5f, TurnTime = 0.45f, TurnWay = 260;

    readonly Animator turning = new() { Unscaled = true };
    readonly Patch ground = new() { Color = Style.Dusk };
    readonly List<Resource<Sprite>> resources = [];
    StoryPage shown = null!, hidden = null!;
    bool isShown, isLoading;
    int next;

    /// There is something to see.
    public bool HasPage => resources.Count > 0;

    protected internal override bool UseDefaultBackground => false;
    protected override GuiSoundEvents OpenSound => GuiSoundEvents.Page;
    protected override GuiSoundEvents CloseSound => GuiSoundEvents.Page;

    protected internal override SceneObject Build()
    {
        var group = new Group();
        return new(nameof(ComicsWindow), Area.Fill(), group, WindowMotion.Fade(group, isThereAtOnce ? 0 : FadeTime, FadeTime), this,
            ground, new Button(OnClick), new GuiButtonClickSound(GuiSoundEvents.Page), new SceneObject("Pages", Area.Fill(), turning,
                StoryPage.Build(out hidden), StoryPage.Build(out shown)),
            Mark("icon_right", "blue", 104).At(Anchors.BottomRight, -64, 64));
    }

    protected override void Created()
    {
        isShown = isThereAtOnce;
        var layer = turning.Layer();
        layer.State("Lies", new Clip("Lies").Value(Turn, (0, 1)));
        layer.State("Turns", new Clip("Turns").Value(Turn, (0, 0), (TurnTime, 1, Ease.Out))).Then("Lies");
        ShowNext();
    }

    protected override void Shown() => isShown = true;

    protected override void Destroyed()
    {
        foreach (var resource in resources)
            resource.Dispose();
    }

    void OnClick()
    {
        if (isShown && !isLoading && turning.StateName != "Turns")
            ShowNext();
    }

    void ShowNext()
    {
        if (next == images.Count)
        {
            ground.Color = Style.Dusk.WithAlpha(0); // else it would shine through the last picture as that fades
            Close();
            return;
        }
        isLoading = true;
        shown.Load(images[next++].Trim(), Loaded);
    }

    void Loaded(Resource<Sprite> picture)
    {
        isLoading = false;
        if (!IsAlive)
            picture.Dispose();
        else if (picture.Instance is null)
            ShowNext();
        else
        {
            resources.Add(picture);
            (shown, hidden) = (hidden, shown);
            shown.Sprite = picture.Instance;
            shown.Object.MoveToLast();
            if (resources.Count > 1)
                turning.Play("Turns");
        }
    }

    /// The new page comes from the right over the old one, which lies still until it is covered: nothing shows between them.
    void Turn(float share)
    {
        (shown.Opacity, hidden.Opacity) = (share, share < 1 ? 1 : 0);
        (Area.Of(shown.Object).Nudge, Area.Of(hidden.Object).Nudge) = (new(TurnWay * (1 - share), 0), default);
    }
}
