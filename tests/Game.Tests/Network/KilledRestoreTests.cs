/*
 * Kills a game again and again while it takes a state from the server, and checks after each kill
 * that the save holds one whole state and never a mix of two. The server marks each state with a
 * single number, which makes a mix visible. The same save goes through all the runs, so each game
 * starts from what the last one left.
 */
using System.Globalization;
using System.Text;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;
using Cloudlift.TestServer;

namespace Cloudlift.Game.Tests.Network;

public sealed class KilledRestoreTests
{
    /// CLOUDLIFT_KILLS=200 for a thorough run.
    static readonly int Kills = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_KILLS") ?? "10", CultureInfo.InvariantCulture);

    [Fact]
    public void A_game_killed_while_it_takes_the_servers_state_has_the_old_one_or_the_new_one()
    {
        using var server = new GameServer();
        using var save = new SaveFolder(open: false);
        // The fixed seed gives the same series of delays, 0 to 59, on every run.
        var (version, random) = (0, new Random(1));
        // The version is raised once per offer, not per word: the text is built before it is
        // repeated, so one file holds the same number 50,000 times.
        server.Offer = () => server.Files["assets/file.gz"] = GameServer.Compress(Encoding.UTF8.GetBytes(string.Concat(Enumerable.Repeat($"{++version} ", 50_000))));
        for (var i = 0; i < Kills; i++)
        {
            KilledGame.Run(save, random.Next(60), arguments: server.Address);
            Check(save);
        }
    }

    static void Check(SaveFolder save)
    {
        // Closed again at the end of the check, before the next game opens the same save.
        using var storage = new Storage(save.Data, SaveFolder.Program);
        var number = storage.GetStoredLong(IntegerType.cnt);
        // Rules out a save that never received a state, where equal zeros would prove nothing.
        Assert.True(number > 0);
        Assert.Equal(number, storage.GetStoredLong(IntegerType.missionId));
        // One distinct value equal to the number means that all rows come from the same state; an
        // empty table fails too.
        Assert.Equal([number], storage.GetAllValues<Item>().Select(row => (long)row.amount).Distinct());
        Assert.Equal([number], storage.GetAllValues<Quest>().Select(row => (long)row.status).Distinct());
        Assert.Equal([number], storage.GetAllValues<Saves.Rows.MetaObject>().Select(row => (long)row.state).Distinct());
        // The file is held only against itself: two different words would mean that it was put
        // together from two versions.
        Assert.Single(new LoadingHelper(save.Data, save.Data).DecompressFromFile("assets/file.gz").Split(' ', StringSplitOptions.RemoveEmptyEntries).Distinct());
    }
}
