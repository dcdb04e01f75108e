namespace Cloudlift.Game.Network;

/// Bytes that the start has fetched, of all that it has to fetch; finished when nothing more will come.
public readonly record struct LoadInfo(int CurrentDownLoaded, int TotalLoadSize, bool IsFinished);

/// How far the start is.
public interface INetworkProgress
{
    LoadInfo GetProgress();
}

/// For those who start the game.
public interface INetworkProgressUpdater
{
    /// The game starts, or starts anew.
    void Begin();

    void AddFile(DownloadFile file);

    /// Nothing keeps the player from the map but the files that are still on their way.
    void SetInitComplete();
}

public sealed class DownloadProgress : INetworkProgress, INetworkProgressUpdater
{
    readonly List<DownloadFile> files = [];
    bool isInitComplete;

    public void Begin()
    {
        files.Clear();
        isInitComplete = false;
    }

    public void AddFile(DownloadFile file) => files.Add(file);

    public void SetInitComplete() => isInitComplete = true;

    /// What couldn't be fetched counts as done: the game begins with the copy that is here.
    public LoadInfo GetProgress()
    {
        var (received, size, areDone) = (0, 0, true);
        foreach (var file in files)
        {
            received += file.IsDone ? file.Size : file.Received;
            size += file.Size;
            areDone &= file.IsDone;
        }
        return new(received, size, isInitComplete && areDone);
    }
}
