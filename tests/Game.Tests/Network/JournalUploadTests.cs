/*
 * Sends a long journal of commands to a server that spoils every third request, and checks that
 * each command arrives once, in order and with the right hash. The game is installed without
 * playing its scenes; the test signs in, starts transactions and moves the time itself. Commands
 * are made while earlier ones are being sent, and the loop then waits until the journal in storage
 * is empty.
 */
using System.Globalization;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Hosting;
using Cloudlift.Game.Library;
using Cloudlift.Game.Model;
using Cloudlift.Game.Network;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;
using Cloudlift.TestServer;

namespace Cloudlift.Game.Tests.Network;

public sealed class JournalUploadTests
{
    /// CLOUDLIFT_COMMANDS=1000 for a thorough run.
    static readonly int Commands = int.Parse(Environment.GetEnvironmentVariable("CLOUDLIFT_COMMANDS") ?? "400", CultureInfo.InvariantCulture);

    /// <summary>
    /// Taken in turn: request 3 gets Lost, 6 Cut, 9 Status500 and 12 AnswerLost, then again from
    /// Lost.
    /// </summary>
    static readonly Fault[] Faults = [Fault.AnswerLost, Fault.Lost, Fault.Cut, Fault.Status500];

    [Fact]
    public void Every_command_arrives_once_and_in_order_however_bad_the_connection_is()
    {
        using var log = Log.Capture();
        using var server = new GameServer();
        using var host = new HeadlessHost();
        GameInstaller.Install(host.Stage, server.Address);
        var process = host.Stage.Container;
        var (account, settings, storage) = (process.Get<Account>(), process.Get<IPlayerSettings>(), process.Get<Storage>());
        account.Run(account.SignIn());
        Wait(() => account.IsSignedIn);
        settings.ApplicationReady = true;
        var requests = 0;
        // Set only after the sign-in, which therefore meets no faults and isn't counted.
        server.Trouble = _ => Interlocked.Increment(ref requests) is var number && number % 3 == 0 ? Faults[number / 3 % Faults.Length] : Fault.None;

        // The player goes on while the journal is sent.
        var hashes = new List<string>();
        for (var done = 0; done < Commands; done++)
        {
            // Taken before the transaction, because a command carries the hash of the inventory it
            // started from. Each one adds a piece of gold, so the hashes differ and a mix-up would
            // show.
            hashes.Add(InventoryHash.CalculateHash(process.Get<IPayable>().Inventory.Each, process.Get<IMission>().MissionId));
            process.Get<ITransactionController>().StartTransaction(new Probe(_ => process.Get<IPayableMutable>().ApplyReward(Reward.CreateWithItem(Reward.GoldId, 1))) { Command = "Craft" });
            if (done % 20 == 0)
                Step();
        }
        Wait(() => storage.GetNumCommands() == 0);

        var taken = server.CommandsOf(settings.UserId).Where(command => command["cnt"] is not null).ToList();
        // The numbers must run from 1 without a gap or a repeat, even where a batch had to be sent
        // again.
        Assert.Equal(Enumerable.Range(1, Commands), taken.Select(command => (int)command["cnt"]!));
        Assert.Equal(hashes, taken.Select(command => (string)command["args"]!["hash"]!));
        // With 400 commands this asks for at least nine requests, so at least three of them were
        // spoiled.
        Assert.True(requests > Commands / 50, "the connection was never tried");
        Assert.Empty(log.Errors);

        // One sending interval at a time.
        void Step()
        {
            // Game time moves by a whole retry interval, so a failed sending is due again at the
            // next step; the short sleep gives the server real time to answer.
            host.Step(BatchSender.RetryInterval);
            Thread.Sleep(1);
        }

        void Wait(Func<bool> condition)
        {
            // Measured in real time, since the game's own clock moves only through Step.
            for (var since = Environment.TickCount64; !condition();)
            {
                Assert.True(Environment.TickCount64 - since < 60_000, $"{storage.GetNumCommands()} commands never leave: {string.Join("\n", log.Lines.TakeLast(12).Select(line => line.Text))}");
                Step();
            }
        }
    }
}
