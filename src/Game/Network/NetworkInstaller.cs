/*
 * Builds the objects that talk to the server and binds them in the stage's container. Settings,
 * clock, assets, save and library are taken from that container, so they must be bound before
 * Install runs. One Connection serves both the commands and the downloads. The parts that are
 * components go together onto one kept scene object.
 */
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Saves;

namespace Cloudlift.Game.Network;

/// Offers everything that speaks with the server, which is there whatever scene is shown. Comes after the player's state.
public static class NetworkInstaller
{
    public static void Install(Stage stage)
    {
        var process = stage.Container;
        var config = process.Get<GameConfig>();
        var connection = new Connection(config);
        process.BindAll(new NetworkController(config, process.Get<IPlayerSettings>(), process.Get<CommandTimer>(), connection));
        var gate = new Gate(process.Get<AssetStore>().Content);
        process.Bind(gate);
        process.Bind(new Downloads(connection, gate, process.Get<LoadingHelper>()));
        process.BindAll(new DownloadProgress());
        process.Bind(new UserDataFromServer(process.Get<Storage>(), process.Get<ILibrary>(), process.Get<CommandTimer>()));

        var (index, account, sender, bundles) = (new ContentIndex(), new Account(), new BatchSender(), new EpisodeBundlesController());
        process.Bind(index);
        process.Bind(account);
        process.Bind(sender);
        process.Bind<IBundleManager>(bundles);
        stage.Keep(stage.Place(new SceneObject("Network", index, account, sender, bundles, new Closes(connection))));
    }

    /// <summary>
    /// Ties the connection's life to the "Network" object, as the connection itself is not bound in
    /// the container.
    /// </summary>
    sealed class Closes(Connection connection) : Component
    {
        protected override void Destroyed() => connection.Dispose();
    }
}
