using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Transactions;
using static Cloudlift.Game.Gui.Widgets;

namespace Cloudlift.Game.Windows;

/// The player's hearts. When none is left, its plus asks the map to show how to get more.
public sealed class CounterControllerHearts : Component
{
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject(Optional = true)] readonly ITechAnalyticsController? analyticsController = null;

    public static SceneObject Build()
    {
        var controller = new CounterControllerHearts();
        return Hearts(controller.ShowHeartsWindow).With(controller);
    }

    void ShowHeartsWindow()
    {
        transactionController.StartVisualTransaction(new NoHeartsActionData());
        analyticsController?.TechEvent(new AnalyticsButtonClick("GUI", "ShowHeartWindow"));
    }
}
