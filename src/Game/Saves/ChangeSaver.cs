namespace Cloudlift.Game.Saves;

/// Writes changes once a frame, and the last of them before the save database closes.
/// Lives as long as the process, not as long as a scene.
public sealed class ChangeSaver(Storage storage) : IDisposable
{
    public void Update() => storage.Save();

    public void Dispose()
    {
        storage.Save();
        storage.Finish();
    }
}
