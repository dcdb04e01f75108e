using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Transactions;

/// Carries out what the design tables say: actions by their names.
public interface IExternalCmdController
{
    /// The context is the id of the task or map object that the actions belong to.
    void CreateTransactions(IReadOnlyList<StateAction> actions, object? context, MapItemType type, bool silence);
}

public sealed class ExternalCmdController : BaseModel, IExternalCmdController
{
    public void CreateTransactions(IReadOnlyList<StateAction> actions, object? context, MapItemType type, bool silence)
    {
        foreach (var action in actions)
            Log.Warning($"No transaction is known by the name \"{action.Name}\" yet");
    }
}
