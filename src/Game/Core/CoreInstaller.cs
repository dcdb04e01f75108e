/*
 * Builds the shared services and binds them in the process's container. The order counts, as later
 * ones are made from earlier ones: GameConfig takes the switches, and Localization the downloads
 * and the config's answer. The asset store, folder, preferences and input state are fetched from
 * the container, so they are to be bound before.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Input;

namespace Cloudlift.Game;

/// Offers the shared services to the whole process: assets by kind and name, files, texts, the sound outputs.
public static class CoreInstaller
{
    /// <param name="server">see GameConfig</param>
    public static void Install(Container process, string? server = null)
    {
        var store = process.Get<AssetStore>();
        process.BindAll(new ResourceManager(store));
        var downloads = new LoadingHelper(process.Get<Folder>(), store.Content);
        process.Bind(downloads);
        // A clock that is already bound is kept. This has to come before PlayerSettings, which
        // fetches the clock from the container.
        if (process.Find<TimeProvider>() is null)
            process.Bind(TimeProvider.System);
        process.BindAll(new PlayerSettings(process.Get<Preferences>(), process.Get<Folder>(), process.Get<TimeProvider>()));
        var switches = new ProjectPreferences(process.Get<Preferences>(), store.Content);
        var config = new GameConfig(switches, server);
        process.BindAll(switches);
        process.Bind(config);
        process.BindAll(new Localization(store.Content, config.HasServer ? downloads : null, process.Get<Preferences>()));
        process.Bind(new Device(process.Get<InputState>(), process.Get<Preferences>()));

        var mixer = SoundAssets.NewMixer();
        process.Bind(mixer);
        new SoundAssets(store, mixer).Register();
    }
}
