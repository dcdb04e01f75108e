using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// The outbox: commands wait here until the server has accepted them. Their ids only ever grow.
public sealed class ServerCommandsStorage(Storage storage)
{
    const int EmptyCommandLength = 5;

    readonly int generation = storage.Generation;

    /// Under an open tag the command becomes durable with the changes it tells of.
    public void Add(string command)
    {
        if (command.Length < EmptyCommandLength)
            return;
        if (generation != storage.Generation)
        {
            Log.Warning($"[DB] Dropped a command about a state that was replaced by another save: {command}");
            return;
        }
        storage.StorageLog($"[DB Insert] {new Command { command = command }}");
        storage.AddCommand(command);
    }

    /// The oldest commands and the id of the last of them; nothing while a transaction is open.
    public (List<string> Commands, int LastId) GetCommands(int count)
    {
        if (storage.IsTransaction)
            return ([], 0);
        var rows = storage.Query<Command>($"select * from {nameof(Command)} order by {nameof(Command.id)} limit ?", count);
        return (rows.ConvertAll(row => row.command ?? ""), rows.Count == 0 ? 0 : rows[^1].id);
    }

    /// Deletes the commands up to this id, which the server has accepted.
    public void Delete(int sentCommand) => storage.RunQuery($"delete from {nameof(Command)} where {nameof(Command.id)} <= ?", sentCommand);
}
