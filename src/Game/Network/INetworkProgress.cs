namespace Cloudlift.Game.Network;

/// Bytes that the start has fetched, of all that it has to fetch; finished when nothing more will come.
public readonly record struct LoadInfo(int CurrentDownLoaded, int TotalLoadSize, bool IsFinished);

/// How far the downloads of the start are. Nobody offers it while the game plays without a server.
public interface INetworkProgress
{
    LoadInfo GetProgress();
}
