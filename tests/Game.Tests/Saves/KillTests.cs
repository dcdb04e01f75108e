/*
 * Kills a playing game at random moments and checks that the save holds whole transactions only.
 * Several lanes run side by side, each with its own seed and its own saves. In a lane
 * KilledGame.Run plays and kills, then Check opens the save and returns its last transaction,
 * which may never be lower than after the kill before.
 */
using System.Globalization;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Saves.Rows;

namespace Cloudlift.Game.Tests;

public class KillTests
{
    const int Lanes = 4;
    const int KillsOfOneSave = 20;

    /// CLOUDLIFT_KILLS=200 for a thorough run.
    static readonly int Kills = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_KILLS") ?? "40", CultureInfo.InvariantCulture);

    [Fact]
    public async Task A_game_killed_at_any_moment_leaves_whole_transactions()
    {
        var played = await Task.WhenAll(Enumerable.Range(0, Lanes).Select(lane => Task.Run(() => KillAgainAndAgain(lane, Kills / Lanes))));
        Assert.True(played.Sum() > 0, "every player was killed before it could play");
    }

    /// <summary>
    /// One save takes up to 20 kills before a new one is begun. With 200 kills each of the four
    /// lanes has 50, spread over saves as 20, 20 and 10.
    /// </summary>
    static long KillAgainAndAgain(int seed, int kills)
    {
        using var log = Log.Capture();
        var random = new Random(seed);
        var transactions = 0L;
        while (kills > 0)
        {
            using var save = new SaveFolder(open: false);
            var count = 0L;
            for (var i = 0; i < KillsOfOneSave && kills > 0; i++, kills--)
            {
                KilledGame.Run(save, random.Next(60), isKilledWhileItStarts: random.Next(5) == 0);
                var now = Check(save);
                Assert.True(now >= count, $"the save fell back from transaction {count} to {now}");
                count = now;
            }
            transactions += count;
        }
        Assert.Empty(log.Errors);
        return transactions;
    }

    /// The number of the last transaction, which all tables must agree on.
    static long Check(SaveFolder save)
    {
        // Has to be closed again before the next game starts, because a save in use is refused.
        using var storage = new Storage(save.Data, SaveFolder.Program);
        var count = storage.GetStoredLong(IntegerType.cnt);
        Assert.All(storage.GetAllValues<Item>(), item => Assert.Equal(count, item.amount));
        Assert.Equal(Math.Min(count, 20), storage.GetAllValues<QuestItem>().Count);
        var commands = storage.GetAllValues<Command>();
        // The commands kept must be the latest, without a gap: with count 12 and 5 rows they run
        // from "command 8" (12 - 5 + 1) to "command 12".
        for (var i = 0; i < commands.Count; i++)
            Assert.Equal($"command {count - commands.Count + 1 + i}", commands[i].command);
        return count;
    }
}
