using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Windows;

/// Why an event is talked about.
public enum PromoWindowContext { StartOfTheGame, BadgeClickExplore, BadgeClickMatch3, BadgeClickRetry }

/// Tells what a timed event is about.
public abstract class EventPromoWindow : Dialog
{
    /// The answer: the player wants to play at once.
    public bool NeedToGoPlay { get; protected set; }
}

/// Makes the window of a type of events. They are found by name: EventPromoWindow1 is that of type 1.
public delegate EventPromoWindow EventPromoTemplate(LibEventInstance instance, PromoWindowContext context);
