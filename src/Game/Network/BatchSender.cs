using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Analytics;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Network;

/// Brings the journal to the server, piece by piece. A piece leaves the journal only when the server says that it has it;
/// without a connection everything waits, and the server is asked now and then whether it is back.
public sealed class BatchSender : Component, IUpdated
{
    /// Seconds from one piece to the next while the game is played. The start waits for an empty journal and doesn't wait.
    public const float RetryInterval = 10;

    /// Each refusal doubles the time until the next question, up to this.
    const float LongestPause = 640;

    [Inject] readonly GameConfig config = null!;
    [Inject] readonly INetworkCommand network = null!;
    [Inject] readonly INetworkProgress progress = null!;
    [Inject] readonly ICommandStorage commands = null!;
    [Inject] readonly IPlayerSettings settings = null!;
    [Inject] readonly ProjectPreferences preferences = null!;
    [Inject] readonly TimeProvider clock = null!;
    [Inject(Optional = true)] readonly IReinitStarter? reinitStarter = null;
    [Inject] readonly IAnalyticsController analytics = null!;

    Task<ServerReply>? request;
    int sentCommand; // the last one in the request, 0 for a ping
    float timePassed;
    bool hasErrors;
    float pause = RetryInterval;
    bool isPatient; // the last piece wasn't taken: asking again at once would lead to nothing

    public bool IsOnline { get; private set; } = true;

    /// The server has just let the player in: whatever it thought before, the journal may go.
    public void Begin()
    {
        BeImpatient();
        CallChangeConnection(true);
    }

    public void Update()
    {
        if (request is { IsCompleted: true } answered)
        {
            request = null;
            if (sentCommand == 0)
                HandlePing(answered.Result);
            else
                Handle(answered.Result);
        }
        if (!config.HasServer || settings.UserId < 1 || !settings.ApplicationReady || request is not null)
            return;
        timePassed += Time.UnscaledDelta;
        if (timePassed < pause && (!IsOnline || isPatient || progress.GetProgress().IsFinished))
            return;
        timePassed = 0;
        Send();
    }

    void Send()
    {
        if (!IsOnline)
        {
            (sentCommand, request) = (0, network.SendJson("ping"));
            return;
        }
        var batch = commands.ReadBatch();
        if (batch.MaxCommandId > 0)
            (sentCommand, request) = (batch.MaxCommandId, network.SendBatch(batch));
    }

    void Handle(ServerReply reply)
    {
        CallChangeConnection(!reply.IsFailed);
        if (reply.IsFailed)
            return;
        if (reply.Document.IsObject) // a connection that breaks can look like an empty answer
            settings.LastSyncTS = (int)clock.GetUtcNow().ToUnixTimeSeconds();
        // The server's words are fixed, and so is their case.
        if (reply.Text.Contains("error", StringComparison.Ordinal))
            HandleRefusal();
        else if (reply.Text.Contains("\"results\":[{", StringComparison.Ordinal))
        {
            commands.DeleteSent(sentCommand);
            BeImpatient();
        }
        else
        {
            Log.Warning("[BatchSender] Batch Response empty: the same commands are sent again");
            BePatient();
        }
    }

    void BeImpatient() => (isPatient, pause) = (false, RetryInterval);

    void BePatient() => (pause, isPatient) = (isPatient ? Math.Min(pause * 2, LongestPause) : pause, true);

    /// The server doesn't believe in what the player did. Its state counts, unless that was tried already.
    void HandleRefusal()
    {
        if (!hasErrors)
            Log.Error($"[NETWORK] The server refuses what was done up to command {sentCommand}");
        hasErrors = true;
        if (!preferences.ReinitBlocked && reinitStarter?.StartUpdateFromServer() == true)
            BePatient();
        else
            commands.DeleteSent(sentCommand);
    }

    void HandlePing(ServerReply reply)
    {
        if (!reply.Result.IsAbsentOrNull)
            CallChangeConnection(true);
    }

    void CallChangeConnection(bool isConnected)
    {
        if (isConnected == IsOnline)
            return;
        Log.Info($"Connection state was {IsOnline} current {isConnected}");
        IsOnline = isConnected;
        analytics.OnConnectionStateChanged(isConnected);
    }
}
