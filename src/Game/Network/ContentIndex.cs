using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;

namespace Cloudlift.Game.Network;

/// What the server has to offer: design tables, texts, loose assets, the episodes' bundles. The start fetches what is newer
/// there than here; the texts of another language follow when the player chooses it.
public sealed class ContentIndex : Component
{
    [Inject] readonly Downloads downloads = null!;
    [Inject] readonly Gate gate = null!;
    [Inject] readonly INetworkProgressUpdater progress = null!;
    [Inject] readonly IBundleManager bundles = null!;
    [Inject] readonly ILocalization localization = null!;
    [Inject] readonly ILocalizationController localizationController = null!;

    readonly List<DownloadFile> files = [];
    Json index;
    bool isFollowing;
    int done;

    /// The index was read and what is new in it is on its way.
    public bool IsKnown { get; private set; }

    /// The start has what it asked for, or won't get it.
    public bool IsFetched
    {
        get
        {
            while (done < files.Count && files[done].IsDone)
                done++;
            return done == files.Count;
        }
    }

    /// These have come since the start began.
    public bool HasNewTexts => IsNew(LocaleKey(localizationController.CurrentLocale));
    public bool HasNewTables => IsNew(LibraryDocument.LibKey);

    bool IsNew(string key) => files.Exists(file => file.Key == key && file.IsStored);

    /// The game starts: what came for an earlier start is no news.
    public void Begin()
    {
        IsKnown = false;
        files.Clear();
        done = 0;
        gate.Begin();
    }

    /// <param name="offer">the server's answer to "getIndexer"</param>
    public IEnumerator<Wait> Process(Json offer)
    {
        var address = "";
        foreach (var first in offer["indexVersionUrls"].Children)
        {
            address = first.AsNodeText();
            break;
        }
        if (address.Length == 0)
        {
            Log.Warning("[Init] The server names no content index - Run offline init");
            yield break;
        }
        downloads.BaseLibUrl = address[..Math.Max(0, address.LastIndexOf('/'))];
        downloads.BaseBundleUrl = offer["bundlesUrl"].AsNodeText();

        var reading = downloads.Read(address);
        yield return Wait.Until(() => reading.IsCompleted);
        index = reading.Result.Document;
        if (!index.IsObject)
            yield break;
        FetchChanged();
        FetchBundles(offer["bundles"]);
        IsKnown = true;
    }

    void FetchChanged()
    {
        Fetch(LocaleKey(localizationController.CurrentLocale), index[LocaleKey(localizationController.CurrentLocale)]);
        Fetch(LibraryDocument.LibKey, index[LibraryDocument.LibKey]);
        foreach (var (key, entry) in index.Members)
            if (key.StartsWith("assets", StringComparison.Ordinal) && !key.AsSpan(Math.Min(7, key.Length)).StartsWith("bundles"))
                Fetch(key, entry);

        void Fetch(string key, Json entry)
        {
            if (entry.IsObject)
                Add(key, FileEntry.Read(entry));
        }
    }

    void FetchBundles(Json offered)
    {
        foreach (var (key, bundle) in offered.IsObject ? offered.Members : [])
        {
            var entry = FileEntry.Read(bundle);
            // "1" as a text: a number doesn't count.
            if (bundle["needOnStart"] is { IsText: true } needed && needed.AsNodeText() == "1" || key.Contains("episodes-ep1", StringComparison.Ordinal))
                Add($"bundles/{key}", entry, Downloads.ReloadsAtStart, isBundle: true);
            bundles.AddAvailableBundle(key, entry);
        }
    }

    void Add(string key, FileEntry entry, int reloads = 0, bool isBundle = false)
    {
        if (!gate.Accepts(key, entry) || !downloads.NeedReload(key, entry))
            return;
        var file = downloads.Fetch(key, entry, reloads, isBundle);
        files.Add(file);
        progress.AddFile(file);
    }

    static string LocaleKey(string locale) => $"locale/{locale}.csv.gz";

    protected override void Created()
    {
        localization.OnUpdated += FollowLanguage;
        WhenGone(() => localization.OnUpdated -= FollowLanguage);
    }

    /// The texts that are here show at once, newer ones as soon as they have come.
    void FollowLanguage()
    {
        if (IsKnown && !isFollowing)
            Run(FetchLanguage(localizationController.CurrentLocale));
    }

    IEnumerator<Wait> FetchLanguage(string locale)
    {
        var key = LocaleKey(locale);
        if (index[key] is not { IsObject: true } found || FileEntry.Read(found) is var entry && !(downloads.NeedReload(key, entry) && gate.Accepts(key, entry)))
            yield break;
        var file = downloads.Fetch(key, entry);
        yield return Wait.Until(() => file.IsDone);
        if (!file.IsStored || localizationController.CurrentLocale != locale)
            yield break;
        isFollowing = true;
        localizationController.ReadAgain();
        isFollowing = false;
    }
}
