namespace Cloudlift.Game.Saves;

/// Writes changes once a frame, and the last of them before the save database closes.
/// Lives as long as the process, not as long as a scene.
public sealed class ChangeSaver(Storage storage) : IDisposable
{
    const int FramesBetweenLooks = 60;

    int frames;

    public void Update()
    {
        storage.Save();
        if (++frames % FramesBetweenLooks == 0)
            storage.LookAfterFile();
    }

    public void Dispose()
    {
        storage.Save();
        storage.Finish();
    }
}
