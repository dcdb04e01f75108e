/*
 * Keeps a record and a file for the bundle of the episode after the current one. ContentIndex
 * names the server's bundles through AddAvailableBundle; after that, CheckDownloadedBundles or a
 * change of chapter can start a download. A download is noted at once without a path and put in a
 * list, which Update polls until the file is done and then notes again with its path. The records
 * in IEpisodeBundles therefore tell a finished bundle from one that was only begun.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;

namespace Cloudlift.Game.Network;

public interface IBundleManager
{
    /// The server has this one.
    void AddAvailableBundle(string key, FileEntry entry);

    /// Fetches the next episode's bundle unless it is here.
    void CheckDownloadedBundles();
}

/// Keeps the content of the next episode on the device, and drops that of the one before. Fetched behind the game.
public sealed class EpisodeBundlesController : Component, IBundleManager, IUpdated
{
    [Inject] readonly LoadingHelper files = null!;
    [Inject] readonly Downloads downloads = null!;
    [Inject] readonly Gate gate = null!;
    [Inject] readonly LibChapter libEpisodes = null!;

    /// <summary>
    /// The order counts, since GetBundleInfo takes the first match. Adding a known key again
    /// replaces its entry and keeps its place.
    /// </summary>
    readonly OrderedDictionary<string, FileEntry> availableBundles = [];
    readonly List<(int Episode, string Key, FileEntry Entry, DownloadFile File)> running = [];
    IEpisodeBundles bundles = null!;
    IChapter episode = null!;

    /// Also when the player's state was read anew.
    [Inject]
    void Follow(IChapter chapter, IEpisodeBundles records)
    {
        (episode, bundles) = (chapter, records);
        // Follow can run more than once. Taking the handler off first keeps one chapter from
        // calling it twice, and does nothing if it wasn't there.
        chapter.OnChapterChanged -= OnChapterChanged;
        chapter.OnChapterChanged += OnChapterChanged;
    }

    protected override void Destroyed() => episode.OnChapterChanged -= OnChapterChanged;

    public void AddAvailableBundle(string key, FileEntry entry) => availableBundles[key] = entry;

    public void CheckDownloadedBundles()
    {
        if (availableBundles.Count == 0)
            return; // a server without bundles
        var next = libEpisodes.GetNextEpisodeId(episode.CurrentChapter);
        if (next == 0)
        {
            Log.Error($"No next episode after episode: {episode.CurrentChapter}");
            return;
        }
        if (GetBundleInfo(next) is not { } info)
        {
            Log.Error($"No bundle for episode: {next}");
            return;
        }
        var stored = bundles.GetBundleData(next);
        var isHere = stored.path is { Length: > 0 } path && files.Exists(path);
        // All of it must agree with the server's entry. A bundle whose download was cut off has no
        // path in its record, so it fails here and is fetched again.
        if (isHere && stored.size == info.Entry.Size && stored.hash == info.Entry.Md5 && stored.downloadedSize == stored.size)
            return;
        // Must come before the download, which writes a new record without a path: afterwards the
        // old file could no longer be found through it.
        RemoveBundle(next);
        DownloadEpisodeBundle(next, isHere ? 0 : stored.downloadedSize);
    }

    /// The first one whose name holds the episode's.
    (string Key, FileEntry Entry)? GetBundleInfo(int episodeId)
    {
        // Keys are compared by exact case with the name in lower case, so a key with capitals in
        // that part isn't found. Episode 0 never finds a bundle.
        var name = libEpisodes[episodeId]?.Asset.ToLowerInvariant() ?? "";
        foreach (var (key, entry) in availableBundles)
            if (episodeId != 0 && key.Contains(name, StringComparison.Ordinal))
                return (key, entry);
        return null;
    }

    void RemoveBundle(int episodeId)
    {
        var stored = bundles.GetBundleData(episodeId);
        // A record with id 0 stands for none, so this may be called for an episode that has no
        // bundle here.
        if (stored.episodeId == 0)
            return;
        bundles.RemoveBundle(episodeId);
        if (stored.path is { Length: > 0 } path)
            files.DeleteFile(path);
    }

    /// <param name="downloadedSize">only noted: every download begins with the first byte</param>
    void DownloadEpisodeBundle(int episodeId, int downloadedSize)
    {
        if (GetBundleInfo(episodeId) is not { } info)
        {
            Log.Error($"DownloadEpisodeBundle, no bundle for episodeId: {episodeId}");
            return;
        }
        if (!gate.Accepts(info.Key, info.Entry))
            return;
        Note(episodeId, info.Key, info.Entry, null, downloadedSize);
        // Only what follows the last slash names the file: "a/b" is stored as "bundles/b", and a
        // key without a slash is used whole. If that file is already on its way, Fetch hands back
        // the same download.
        var file = downloads.Fetch($"bundles/{info.Key[(info.Key.LastIndexOf('/') + 1)..]}", info.Entry, Downloads.ReloadsBehindTheGame, isBundle: true);
        running.Add((episodeId, info.Key, info.Entry, file));
    }

    public void Update()
    {
        // Backwards, because RemoveAt moves up the later entries, which have been seen already.
        for (var i = running.Count - 1; i >= 0; i--)
        {
            var (episodeId, key, entry, file) = running[i];
            if (!file.IsDone)
                continue;
            running.RemoveAt(i);
            if (file.IsStored) // else the next check asks for it again
                Note(episodeId, key, entry, file.Key, entry.Size);
        }
    }

    void Note(int episodeId, string key, FileEntry entry, string? path, int downloadedSize) => bundles.SetBundleData(new()
    {
        episodeId = episodeId, key = key, path = path, size = entry.Size, downloadedSize = downloadedSize, hash = entry.Md5,
    });

    void OnChapterChanged(VisitorCase<int> changed)
    {
        // With episodes 1, 2, 3 in a row, a change to 2 drops the bundle of 1 and fetches that of
        // 3; the one of 2 is left alone.
        RemoveBundle(libEpisodes.GetPrevEpisodeId(changed.Value));
        if (availableBundles.Count > 0)
            DownloadEpisodeBundle(libEpisodes.GetNextEpisodeId(changed.Value), 0);
    }
}
