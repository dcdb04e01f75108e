/*
 * Keeps the current episode among the saved integers and changes it only to one that the library
 * contains.
 */
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Game.Library;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Model;

/// The episode that the player is in.
public interface IChapter
{
    int CurrentChapter { get; }

    /// Carries the new episode.
    event Action<VisitorCase<int>>? OnChapterChanged;

    bool IsChapterAvailable(int episode);

    /// Nothing happens when there is no such episode.
    void GoToChapter(int episode, int level);
}

public sealed class Chapter(Storage storage) : BaseModel, IChapter
{
    const int FirstEpisode = 1;

    [Inject] readonly LibChapter libChapter = null!;

    readonly IntegerValuesStorage intStorage = new(storage);

    public event Action<VisitorCase<int>>? OnChapterChanged;

    /// <summary>
    /// A stored 0 means that no episode was set yet and reads as episode 1; nothing is written
    /// back.
    /// </summary>
    public int CurrentChapter => intStorage.GetInt(IntegerType.episodeId) is var episode and not 0 ? episode : FirstEpisode;

    public override void Init() => intStorage.Fill(IntegerType.episodeId, IntegerType.lastLevel);

    public bool IsChapterAvailable(int episode) => libChapter.Contains(episode);

    public void GoToChapter(int episode, int level)
    {
        if (!IsChapterAvailable(episode))
            return;
        // Both values are stored before the event, so a handler that reads CurrentChapter gets the
        // new episode. The event is told even when the episode stays the same.
        intStorage.number[IntegerType.episodeId] = episode;
        intStorage.number[IntegerType.lastLevel] = level;
        OnChapterChanged.Tell(new(episode, VisitorFlags.All));
    }
}
