using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// Who wins several levels in a row begins the next one with gifts on the board: what each win adds, and how far the player is.
public sealed class WinstrikeEventPromoWindow(LibEventInstance instance, PromoWindowContext context) : EventPromoWindow
{
    /// The retry window needs as long to go away.
    const float DelayBeforeShowingInRetry = 0.25f;

    [Inject] readonly ILibEventSteps eventSteps = null!;
    [Inject] readonly IEventsModel eventsModel = null!;
    [Inject] readonly ILocalization localization = null!;

    Note note = null!;

    protected internal override DialogType DialogType => DialogType.WinstrikeEventPromo;

    bool OffersPlay => context is PromoWindowContext.StartOfTheGame or PromoWindowContext.BadgeClickExplore;

    protected internal override SceneObject Build()
    {
        var now = eventsModel.GetVisualStepForInstance(instance).Index;
        var timer = new EventTimerController(instance);
        timer.OnExpire += () =>
        {
            if (context == PromoWindowContext.StartOfTheGame)
                Close();
        };
        return Window(nameof(WinstrikeEventPromoWindow), 1100, 0, [this,
            // During a level there is no room for company.
            .. context == PromoWindowContext.BadgeClickMatch3 ? [] : new[] { Guest("portraits/NPC_otto_happy") },
            Title("WINSTREAK_TITLE"), CloseButton(Close), Text("WINSTREAK_TEXT"),
            Row([.. eventSteps.GetSteps(instance.TypeId).Where(step => step.Index > 0).Select(step => Step(step, now))]),
            Countdown("").With(timer), Note(out note),
            Foot(OffersPlay ? BigButton("PLAY", Play) : BigButton("WINSTREAK_OK", Close))]);
    }

    protected override void Created()
    {
        if (context == PromoWindowContext.BadgeClickRetry)
            Run(ShowLater(Get<Animator>()!));
    }

    SceneObject Step(LibEventStep step, int now)
    {
        var gifts = new SceneObject("Gifts", new Area { Fit = Fit.Both }, new Row { Spacing = 6 })
            .With([.. (step.FieldItems ?? []).Select(item => Lot($"items/{item.Name}", item.Count > 1 ? $"{item.Count}" : "", 84))]);
        var card = Card(310, 300, step.Index == now, Space(), gifts, Space(), Value("")
            .With(new LocalizationLabel("WINSTREAK_STEP")).As<LocalizationLabel>(out var wins))
            .With(new Button(() => note.Show(localization[$"WINSTREAK_HINT_{step.Index}"])));
        wins.SetParameter($"{step.Cap}");
        return step.Index <= now ? card.With(Mark("icon_check").At(Anchors.TopRight, -22, -22)) : card;
    }

    static IEnumerator<Wait> ShowLater(Animator motion)
    {
        motion.Speed = 0;
        yield return Wait.RealSeconds(DelayBeforeShowingInRetry);
        motion.Speed = 1;
    }

    void Play()
    {
        NeedToGoPlay = true;
        CloseImmediate();
    }
}
