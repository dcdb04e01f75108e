using Cloudlift.Engine.Injection;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Windows;

namespace Cloudlift.Gallery.Pages;

/// Two levels won in a row.
sealed class WinStreak(bool isRussian) : DialogPage(isRussian)
{
    [Inject] readonly ILibEventSchedule schedule = null!;
    [Inject] readonly IEventsModel events = null!;

    protected override Dialog Dialog()
    {
        var instance = schedule.Last();
        if (!events.ContainsInstanceInSave(instance.Id))
            events.WriteInstance(instance.Id, 2);
        return new WinstrikeEventPromoWindow(instance, PromoWindowContext.StartOfTheGame);
    }
}
