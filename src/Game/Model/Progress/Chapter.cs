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
