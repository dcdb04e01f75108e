using System.Text.Json.Nodes;

namespace Cloudlift.Game.Transactions;

/// Tells the server what the player has done.
public interface ICommand
{
    string Name { get; }

    /// Made anew at every reading.
    JsonObject ArgsAsJson { get; }

    /// Counted, so that the server notices when one is missing or comes twice.
    bool NeedCnt => true;

    /// The server may have it. Otherwise it waits until it was corrected, or the player has done something else.
    bool IsFinal => true;
}
