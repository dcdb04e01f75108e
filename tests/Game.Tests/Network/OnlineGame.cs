using System.Text.Json.Nodes;
using Cloudlift.Engine.Assets;
using Cloudlift.Engine.Hosting;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Network;
using Cloudlift.Game.Tests.Map;
using Cloudlift.Game.Transactions;
using Cloudlift.TestServer;

namespace Cloudlift.Game.Tests.Network;

/// The whole game with a server beside it. Frames take real time here, since answers do.
sealed class OnlineGame : IDisposable
{
    /// Milliseconds; other tests may need the computer too.
    const long LongestWait = 60_000;

    readonly HeadlessHost host;

    public OnlineGame(GameServer server, Folder data, TimeProvider? clock = null)
    {
        host = new(data: data);
        host.Stage.Container.Bind(clock ?? new PatientClock());
        GameInstaller.Install(host.Stage, server.Address);
        host.Begin();
    }

    public Stage Stage => host.Stage;
    public T Get<T>() where T : class => host.Stage.Container.Get<T>();
    public bool IsOnMap => Stage.SceneName == GameScenes.ExplorationName;

    /// What the player did. Events for the statistics come and go all the time.
    public int WaitingCommands => JsonNode.Parse(Get<ICommandStorage>().ReadBatch().BatchEncoded)!["calls"]!.AsArray().Count(command => (string)command!["name"]! != "log");

    public void Do(BaseTransaction transaction) => Get<ITransactionController>().StartTransaction(transaction);

    /// A frame takes a tenth of its time.
    public bool RunUntil(Func<bool> condition)
    {
        for (var since = Environment.TickCount64; !condition();)
        {
            if (Environment.TickCount64 - since > LongestWait)
                return false;
            host.Step();
            Thread.Sleep(1);
        }
        return true;
    }

    public OnlineGame ToMap()
    {
        Assert.True(RunUntil(() => IsOnMap), $"no map; {Stage.SceneName}, signed in: {Get<Account>().IsSignedIn}, {WaitingCommands} commands");
        return this;
    }

    /// A scene of the story counts, and is sent, only when it is over.
    public void SkipTalks() => host.SkipTalks();

    public void Dispose() => host.Dispose();

    /// The start doesn't wait for long, and a busy machine answers late: here it gets 45 seconds instead of three.
    sealed class PatientClock : TimeProvider
    {
        public override long TimestampFrequency => base.TimestampFrequency * 15;
    }
}
