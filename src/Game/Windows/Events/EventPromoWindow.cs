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

/// What the types of timed events look like: a new one needs a row here.
sealed record EventLook(Func<LibEventStep, string> Badge, Func<LibEventInstance, PromoWindowContext, EventPromoWindow> Window)
{
    static readonly Dictionary<int, EventLook> all = new()
    {
        // The badge shows the best gift that the next level begins with.
        [1] = new(step => step.FieldItems is [.., var best] ? $"items/{best.Name}" : "gift",
            (instance, context) => new WinstrikeEventPromoWindow(instance, context)),
    };

    public static EventLook? Of(int typeId) => all.GetValueOrDefault(typeId);
}
