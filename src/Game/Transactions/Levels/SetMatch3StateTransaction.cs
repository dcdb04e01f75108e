using Cloudlift.Engine.Injection;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Notes that a match-3 level runs, or has ended. One that was never ended counts as lost for the timed events.
public sealed class SetMatch3StateTransaction : BaseTransaction
{
    [Inject] readonly IGameStateModel gameStateModel = null!;
    [Inject] readonly IEventsModel eventsModel = null!;
    [Inject] readonly ITransactionController transactionController = null!;

    bool state;

    public static SetMatch3StateTransaction Create(bool isInMatch3) => new() { state = isInMatch3 };

    protected internal override bool IsValid() => true;

    protected override void ClassSpecificExecute()
    {
        if (state && gameStateModel.ReadIsInMatch3())
            foreach (var id in eventsModel.GetAllInstances())
                transactionController.TryTransaction(EventM3LooseTransaction.Create(id), $"event {id}");
        gameStateModel.WriteIsInMatch3(state);
    }

    protected override void RegisterParams() => LogInfo(("state", state));
}
