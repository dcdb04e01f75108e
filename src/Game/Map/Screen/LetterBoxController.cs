using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Map.Screen;

/// Dark bars above and below while a scene plays, and the pictures that some talks have behind them. One holder at a time.
public sealed class LetterBoxController : Component, IUpdated
{
    const float Height = 96, ShowTime = 0.5f;

    [Inject] readonly IResourceManager resourceManager = null!;
    [Inject] readonly IGameLevel gameLevel = null!;
    [Inject] readonly LibGameLevels libGameLevels = null!;

    readonly Area above = Bar(Anchors.TopEdge, 1), below = Bar(Anchors.BottomEdge, 0);
    readonly Picture background = new() { KeepsAspect = false, TakesPointer = false }, before = new() { KeepsAspect = false, TakesPointer = false };
    ScreenHold? holder;
    float shown, backgroundShown, beforeShown;
    bool hasBars, hasBackground;

    /// Whoever comes second gets an empty hold, and finds the bars that are there already.
    public ScreenHold Show()
    {
        if (holder is { IsHeld: true })
            return new();
        hasBars = true;
        if (ICover.IsOver(Stage)) // nobody sees them come
            shown = 1;
        return holder = new(isPassedOn => hasBars = isPassedOn);
    }

    /// A scene plays.
    public bool HasBars => hasBars;

    /// Neither on its way in nor out.
    public bool IsIdle => shown == (hasBars ? 1 : 0);

    /// Behind whoever talks, from the pictures of this episode. The next one comes over the one that is there. A missing one changes nothing.
    public void ShowBackground(string name) => resourceManager.LoadDialogBackground(name, libGameLevels[gameLevel.CurrentLevel]?.ChapterId ?? 1, loaded =>
    {
        using var picture = loaded;
        if (picture.Instance is not { } next)
            return;
        if (next != background.Sprite)
            (before.Sprite, beforeShown, background.Sprite, backgroundShown) = (background.Sprite, backgroundShown, next, 0);
        hasBackground = true;
    });

    public void HideBackground() => hasBackground = false;

    public static SceneObject Build(LetterBoxController controller) =>
        new("LetterBox", new Canvas { SortingOrder = Layers.Letterbox, TakesPointer = false }, controller,
        new SceneObject("Before", Area.Fill(), controller.before), new SceneObject("Background", Area.Fill(), controller.background),
        new SceneObject("Above", controller.above, new Patch { Color = Style.Dusk }),
        new SceneObject("Below", controller.below, new Patch { Color = Style.Dusk }));

    static Area Bar(Anchors edge, float pivot) => new(0, Height) { Anchors = edge, Pivot = new(0.5f, pivot) };

    void IUpdated.Update()
    {
        shown = Towards(shown, hasBars);
        backgroundShown = Towards(backgroundShown, hasBackground);
        beforeShown = backgroundShown == 1 ? 0 : hasBackground ? beforeShown : Towards(beforeShown, false);
        var away = Height * (1 - Ease.Smooth.Apply(shown));
        (above.Nudge, below.Nudge) = (new(0, away), new(0, -away));
        above.Object.Active = below.Object.Active = shown > 0;
        Fade(background, backgroundShown);
        Fade(before, beforeShown);

        static void Fade(Picture picture, float shown) => (picture.Color, picture.Object.Active) = (Color.White.WithAlpha(shown), shown > 0);
        float Towards(float now, bool isWanted) => Math.Clamp(now + (isWanted ? Time.Delta : -Time.Delta) / ShowTime, 0, 1);
    }
}
