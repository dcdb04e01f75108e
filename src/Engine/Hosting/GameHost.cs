using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Scene;
using Cloudlift.Engine.Text;

namespace Cloudlift.Engine.Hosting;

/// What every game stands on, whether it has a window or not: a stage with its container, the content, the player's data.
public class GameHost : IDisposable
{
    /// Without a data folder nothing outlives the program.
    public GameHost(Folder? content = null, Folder? data = null)
    {
        content ??= Folder.Content();
        Pictures = new Pictures(content);
        Fonts = new Fonts(content);
        Assets = new AssetStore(content, Stage);
        Assets.Read(Pictures.Find, atOnce: true);
        Data = data ?? new Folder(Directory.CreateTempSubdirectory("cloudlift-").FullName);
        isTemporary = data is null;
        Preferences = new Preferences(Data);
        Stage.Container.Bind(Assets);
        Stage.Container.Bind(Pictures);
        Stage.Container.Bind(Fonts);
        Stage.Container.Bind(Data);
        Stage.Container.Bind(Preferences);
    }

    readonly bool isTemporary;

    public Stage Stage { get; } = new();
    public AssetStore Assets { get; }
    public Pictures Pictures { get; }
    public Fonts Fonts { get; }

    /// Saves, settings and downloads: the one place the game writes to.
    public Folder Data { get; }
    public Preferences Preferences { get; }

    public virtual void Dispose()
    {
        Stage.Dispose();
        Preferences.Save();
        if (isTemporary)
            Directory.Delete(Data.Root, recursive: true);
        GC.SuppressFinalize(this);
    }
}
