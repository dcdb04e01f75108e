using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Network;

/// A file as the server's index describes it.
public readonly record struct FileEntry(string Path, int Size, string Md5)
{
    public static FileEntry Read(Json entry) => new(entry["path"].AsNodeText(), entry["size"].AsInt(), entry["md5"].AsNodeText());
}

/// All that is being fetched. One file is on its way only once, whoever asks for it.
public sealed class Downloads(Connection connection, Gate gate, LoadingHelper files)
{
    /// How often a file is asked for again: one that the start can't do without, and one for which there is time.
    public const int ReloadsAtStart = 3, ReloadsBehindTheGame = 10;

    /// So many are on their way at once.
    const int Width = 6;

    readonly Dictionary<string, DownloadFile> running = [];
    readonly SemaphoreSlim line = new(Width);

    /// Where the server keeps its files; known once it has been asked.
    public string BaseLibUrl { get; set; } = "";
    public string BaseBundleUrl { get; set; } = "";

    /// Whether the copy here is missing or another one.
    public bool NeedReload(string key, FileEntry entry) => files.NeedReload(key, entry.Size, entry.Md5);

    /// <param name="key">where the file lies below the player's data folder</param>
    public DownloadFile Fetch(string key, FileEntry entry, int reloads = 0, bool isBundle = false)
    {
        if (running.TryGetValue(key, out var known) && !known.IsDone)
            return known;
        return running[key] = new DownloadFile(connection, gate, line, files, key, $"{(isBundle ? BaseBundleUrl : BaseLibUrl)}/{entry.Path}", entry, reloads);
    }

    /// A document that is read and not kept.
    public Task<ServerReply> Read(string address) => Task.Run(async () =>
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, address);
            return new ServerReply(false, await connection.ReadText(request).ConfigureAwait(false));
        }
        catch (Exception failure) when (Connection.IsTrouble(failure))
        {
            Log.Warning($"[Init] {failure.Message} - Run offline init");
            return new ServerReply(true, failure.Message);
        }
    });
}
