using System.Text;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Gui;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Network;
using Cloudlift.Game.Transactions;
using Cloudlift.Game.Windows;
using Cloudlift.TestServer;

namespace Cloudlift.Game.Tests.Network;

public sealed class StartTests : IDisposable
{
    readonly Folder data = new(Directory.CreateTempSubdirectory("cloudlift-").FullName);
    readonly GameServer server = new();
    readonly LogCapture log = Log.Capture();

    public StartTests() => server.OfferContent(Folder.Content().Root);

    [Fact]
    public void A_player_is_registered_once_and_only_what_changed_is_fetched()
    {
        using (var game = new OnlineGame(server, data).ToMap())
        {
            var id = Assert.Single(server.PlayerIds);
            Assert.Equal(id, game.Get<IPlayerSettings>().UserId);
            Assert.Equal(0, game.WaitingCommands);
            Assert.Contains("/files/lib/lib.json.gz", server.Requests);
        }
        server.Requests.Clear();
        var tables = Encoding.UTF8.GetString(File.ReadAllBytes(Folder.Content().Resolve("lib/lib.json")));
        server.Files["lib/lib.json.gz"] = GameServer.Compress(Encoding.UTF8.GetBytes(tables.Replace("\"capacity\":5", "\"capacity\":7")));
        using (var game = new OnlineGame(server, data).ToMap())
        {
            Assert.Equal(7, game.Get<LibRule>().Energy.Capacity);
            Assert.Equal(["getIndexer", "/files/index.json", "login", "/files/lib/lib.json.gz", "getFullInfo"], server.Requests.OrderBy(what => Array.IndexOf(["getIndexer", "/files/index.json", "login"], what) is var at and >= 0 ? at : 9));
            Assert.Single(server.PlayerIds);
        }
        Assert.Empty(log.Errors);
    }

    public void Dispose()
    {
        server.Dispose();
        log.Dispose();
        Directory.Delete(data.Root, recursive: true);
    }
}
