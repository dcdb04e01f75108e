using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Saves;

/// A file without meaning that holds room on the disk, for the time when it is full.
sealed class DiskReserve(Folder data)
{
    const string Name = "saves/DataStorage.reserve";

    /// Bytes; the changes of a few minutes need less.
    const int Size = 256 << 10;

    /// On a full disk it is as large as it can be, and the answer is false.
    public bool Keep()
    {
        var reserve = new FileInfo(data.Resolve(Name));
        if (reserve.Exists && reserve.Length >= Size)
            return true;
        try
        {
            var bytes = new byte[Size];
            Random.Shared.NextBytes(bytes); // some disks need no room for zeros
            File.WriteAllBytes(reserve.FullName, bytes);
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[DB] There is no room in reserve: {failure.Message}");
            return false;
        }
    }

    /// The disk is full. Changes gather in a log beside the save; moved into the save they need no more room, and the log begins anew.
    public void Use(Database open)
    {
        GiveUp();
        TakeLittleRoom(open);
        open.Run("pragma wal_checkpoint(restart)");
    }

    public void GiveUp() => data.Delete(Name);

    /// Otherwise the log would take all that is left, and the save itself couldn't grow any more. Pages.
    public static void TakeLittleRoom(Database open) => open.Run("pragma wal_autocheckpoint = 10");
}
