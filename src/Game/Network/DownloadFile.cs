using Cloudlift.Engine.Diagnostics;

namespace Cloudlift.Game.Network;

/// One file on its way from the server to the player's data folder. The old copy is replaced only by a whole and right one.
public sealed class DownloadFile
{
    readonly Task<bool> work;
    int received;

    internal DownloadFile(Connection connection, Gate gate, SemaphoreSlim line, LoadingHelper files, string key, string address, FileEntry entry, int reloads)
    {
        (Key, Size) = (key, entry.Size);
        work = Task.Run(async () =>
        {
            Log.Info($"[LOADING] {key}");
            for (var reloadCount = 0; ; Log.Info($"[Reload] {key}, reloadCount: {reloadCount}"))
            {
                await line.WaitAsync().ConfigureAwait(false);
                try
                {
                    var bytes = await Fetch(connection, address).ConfigureAwait(false);
                    if (bytes.Length != entry.Size)
                        throw new InvalidDataException($"Size doesn't match loaded {bytes.Length} size in index {entry.Size}");
                    if (entry.Md5.Length > 0 && Cryptography.GetMd5Hash(bytes) != entry.Md5)
                        throw new InvalidDataException("it isn't the file that the index describes");
                    if (gate.WhyNot(key, bytes) is { } reason)
                        throw new InvalidDataException($"the game can't use it: {reason}");
                    return files.StoreToFile(key, bytes);
                }
                catch (Exception failure) when (Connection.IsTrouble(failure)
                    || failure is InvalidDataException or UnauthorizedAccessException or ArgumentException)
                {
                    Log.Warning($"Download error {key}: {failure.Message}");
                }
                finally
                {
                    line.Release();
                }
                Volatile.Write(ref received, 0);
                if (++reloadCount > reloads)
                    return false;
            }
        });
    }

    public string Key { get; }
    public int Size { get; }

    /// Bytes of the present attempt.
    public int Received => Volatile.Read(ref received);

    public bool IsDone => work.IsCompleted;

    /// It is done, and the new file is here.
    public bool IsStored => work.IsCompletedSuccessfully && work.Result;

    async Task<byte[]> Fetch(Connection connection, string address)
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, address);
        // One byte too many is enough to know that it is the wrong file.
        return await connection.Read(request, Size + 1L, bytes => Volatile.Write(ref received, Math.Min(bytes, Size))).ConfigureAwait(false);
    }
}
