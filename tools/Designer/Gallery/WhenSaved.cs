using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Match3.Levels;

namespace Cloudlift.Gallery;

/// Reads a file of content again whenever somebody saves it. Half a file, or one with a mistake, is told and waits for the next time.
sealed class WhenSaved(string file, Action<string> read, Action<string>? tell = null) : Component, IUpdated
{
    /// Seconds between two looks at the disk.
    const double Pause = 0.3;

    [Inject] readonly AssetStore assets = null!;

    DateTime savedAt;
    double lookedAt;

    DateTime SavedAt => File.GetLastWriteTimeUtc(assets.Content.Resolve(file));

    protected override void Created() => savedAt = SavedAt;

    void IUpdated.Update()
    {
        if (Time.UnscaledNow < lookedAt + Pause)
            return;
        lookedAt = Time.UnscaledNow;
        if (SavedAt == savedAt)
            return;
        savedAt = SavedAt;
        try { read(assets.Content.ReadText(file)); }
        catch (Exception failure) when (failure is LevelException or InvalidDataException or IOException)
        {
            (tell ?? Console.WriteLine)(failure.Message);
        }
    }
}
