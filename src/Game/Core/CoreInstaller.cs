using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Sound;

namespace Cloudlift.Game;

/// Offers the shared services to the whole process: assets by kind and name, files, the sound outputs.
public static class CoreInstaller
{
    public static void Install(Container process)
    {
        var store = process.Get<AssetStore>();
        AssetFolders.AddTo(store.Catalogue);
        process.BindAll(new ResourceManager(store));
        process.Bind(new LoadingHelper(process.Get<Folder>(), store.Content));

        var mixer = new Mixer("Music", "Board", "Interface", "Map");
        process.Bind(mixer);
        new SoundAssets(store, mixer).Register();
    }
}
