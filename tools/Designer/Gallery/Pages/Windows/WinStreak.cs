using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Interface;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Gallery.Pages;

/// Three levels won in a row, and what the third one brings.
sealed class WinStreak(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly ILibEventSchedule schedule = null!;
    [Inject] readonly IEventsModel events = null!;

    protected override Dialog Dialog()
    {
        var instance = schedule.Last();
        if (!events.ContainsInstanceInSave(instance.Id))
            events.WriteInstance(instance.Id, 3);
        return new WinstrikeEventPromoWindow(instance, PromoWindowContext.StartOfTheGame);
    }

    protected override void Play(Dialog dialog) => dialog.Object.CollectBelow<Button>().Last(button => button.Object.Name == "Card").Click();
}

/// At the right of the map.
sealed class EventBadgesOnMap : IGalleryPage
{
    [Inject] readonly ITransactionController transactions = null!;
    [Inject] readonly IEventsPromoWindowsModel promo = null!;

    public IEnumerable<SceneObject> Build()
    {
        transactions.StartTransaction(TestSetMissionTransaction.Create(10));
        promo.InitialPromoIsShowed = true;
        yield return new SceneObject("Camera", new Camera { Background = Color.Parse("#8fd3f4") });
        yield return DialogsController.Build();
        yield return new SceneObject("Hud", new Canvas(), RoundButton("icon_settings", null, Style.Quiet).Corner(Anchors.TopRight, 36),
            EventBadges.OnMap().At(Anchors.TopRight, -92, -200));
    }
}
