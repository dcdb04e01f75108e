using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Network;

/// Asks the game server. Every answer comes, if only to say that there was none: a task here never fails.
public interface INetworkCommand
{
    /// Before the server knows who asks.
    Task<ServerReply> SendNoCnt(string commandName, params ReadOnlySpan<(string Name, object Value)> arguments);

    /// A question of this player, signed.
    Task<ServerReply> SendJson(string commandName, params ReadOnlySpan<(string Name, object Value)> arguments);

    /// A piece of the journal, signed.
    Task<ServerReply> SendBatch(BatchData batch);
}
