using Cloudlift.Game.Library;

namespace Cloudlift.Game.Transactions;

/// Carries out what the design tables say: actions by their names.
public interface IExternalCmdController
{
    /// One after the other; each finds the model as the one before has left it. A mistake in one is logged and costs only that one.
    /// The context is the id of the map object (ObjectId) or task (int) that the actions belong to, the type is that of the object.
    void CreateTransactions(IReadOnlyList<StateAction> actions, object? context, MapItemType type, bool silence);
}
