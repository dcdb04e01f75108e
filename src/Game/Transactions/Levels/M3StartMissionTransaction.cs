using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// A match-3 level begins: the boosters chosen for it are paid, and timed events begin or end.
public sealed class M3StartMissionTransaction : BaseTransaction
{
    [Inject] readonly IPayableMutable payable = null!;
    [Inject] readonly ITransactionController transactionController = null!;
    [Inject] readonly IEventsModel eventsModel = null!;

    int level;
    Reward cost = null!;
    IReadOnlyList<LibEventInstance> activeEvents = [];

    /// False when the player can't pay. Read it after the transaction was started.
    public bool Result { get; private set; }

    public static M3StartMissionTransaction Create(int level, Reward cost, IReadOnlyList<LibEventInstance> activeEvents) =>
        new() { level = level, cost = cost, activeEvents = activeEvents };

    protected internal override bool IsValid() => Result = payable.CheckCost(cost);

    protected internal override ICommand? CreateCommand(string hash) =>
        new StartMissionCommand(level, cost, hash, [.. activeEvents.Select(instance => instance.Id)]);

    protected override void ClassSpecificExecute()
    {
        payable.ApplyCost(cost);
        var over = eventsModel.GetAllInstances();
        foreach (var instance in activeEvents)
            if (!over.Remove(instance.Id))
                transactionController.TryTransaction(EventStartTransaction.Create(instance.Id), $"event {instance.Id}");
        foreach (var id in over)
            transactionController.TryTransaction(EventEndTransaction.Create(id), $"event {id}");
    }

    protected override void RegisterParams() => LogInfo(("level", level), ("cost", cost));
}
