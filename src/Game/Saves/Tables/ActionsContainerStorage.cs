/*
 * Gives the shared load and write-by-difference code its key and its casts, so that a change made
 * through data reaches the table at the next commit.
 */
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Saves;

/// Action container id to how far its scene has come.
public sealed class ActionsContainerStorage(Storage storage) : DictionaryStorage<ActionsContainers, int, ActionsContainerStatus>(storage)
{
    public LocalDictionary<int, ActionsContainerStatus> data => localData;

    protected override int KeyOf(ActionsContainers row) => row.id;
    /// <summary>
    /// The cast doesn't check that the number names a status.
    /// </summary>
    protected override ActionsContainerStatus ToEntry(ActionsContainers row) => (ActionsContainerStatus)row.status;
    protected override ActionsContainers ToRow(int id, ActionsContainerStatus status) => new() { id = id, status = (int)status };
}
