using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Routines;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Model;
using Cloudlift.Game.Network;
using Cloudlift.Game.Saves;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Startup;

/// The way to the server: what it has to offer, who plays, what was done without it, and whether both know the same.
/// The start waits a moment for it. What takes longer goes on behind the game.
public sealed class ServerStart : Component
{
    [Inject] readonly INetworkCommand network = null!;
    [Inject] readonly ContentIndex content = null!;
    [Inject] readonly Account account = null!;
    [Inject] readonly BatchSender batchSender = null!;
    [Inject] readonly IBundleManager bundles = null!;
    [Inject] readonly ReinitStarter reinitStarter = null!;
    [Inject] readonly Storage storage = null!;
    [Inject] readonly ProjectPreferences projectPreferences = null!;
    [Inject] readonly IPayable payable = null!;
    [Inject] readonly IMission mission = null!;
    [Inject] readonly IPlayerSettings playerSettings = null!;

    Routine? way;

    /// The player is signed in.
    public bool IsOnline { get; private set; }

    /// It is known whether there is a server, and what it has to offer is here.
    public bool IsAnswered { get; private set; }

    /// Nothing more will come of this start.
    public bool IsDone { get; private set; }

    /// A start that was cut off by another leaves the way to it.
    public void Begin()
    {
        way?.Stop();
        IsOnline = IsAnswered = IsDone = false;
        way = Run(Go());
    }

    IEnumerator<Wait> Go()
    {
        yield return Wait.For(Connect());
        IsAnswered = true;
        if (IsOnline)
        {
            batchSender.Begin();
            bundles.CheckDownloadedBundles();
            yield return Wait.Until(() => playerSettings.ApplicationReady); // with what has come
            yield return Wait.For(Compare());
        }
        IsDone = true;
        if (!reinitStarter.IsRunning)
            reinitStarter.Settled();
    }

    /// The player signs in while files come.
    IEnumerator<Wait> Connect()
    {
        content.Begin();
        var offer = network.SendNoCnt("getIndexer");
        yield return Wait.Until(() => offer.IsCompleted);
        if (offer.Result.IsError)
            yield break;
        yield return Wait.For(content.Process(offer.Result.Result));
        if (!content.IsKnown)
            yield break;
        yield return Wait.For(account.SignIn());
        yield return Wait.Until(() => content.IsFetched);
        IsOnline = account.IsSignedIn;
    }

    /// Once the server has all that was done, both must know the same. What is done while it answers may count there already, or not
    /// yet: then it is asked again.
    IEnumerator<Wait> Compare()
    {
        string here, hash;
        long done;
        do
        {
            while (storage.GetNumCommands() > 0)
            {
                if (!batchSender.IsOnline || reinitStarter.IsRunning)
                    yield break;
                yield return Wait.Frame;
            }
            done = storage.GetStoredLong(IntegerType.cnt);
            here = InventoryHash.CalculateHash(payable.Inventory.Each, mission.MissionId);
            var asked = network.SendJson("getFullInfo");
            yield return Wait.Until(() => asked.IsCompleted);
            hash = asked.Result.Result["hash"].AsNodeText();
            // A server that doesn't say what it knows has no reason to doubt.
            if (hash.Length == 0 || hash == here)
                yield break;
        }
        while (storage.GetStoredLong(IntegerType.cnt) != done);
        if (!projectPreferences.ReinitBlocked)
            reinitStarter.StartUpdateFromServer();
    }
}
