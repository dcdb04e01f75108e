using System.Text;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game;

namespace Cloudlift.Gallery.Diagnostics;

/// Gathers how long frames took, ten seconds at a time, and posts reports to whoever wants them.
public sealed class PerformanceSender : Component
{
    const double TimeInterval = 10;

    [Inject] readonly Device device = null!;

    readonly Guid myGUID = Guid.NewGuid();
    readonly Dictionary<long, float> toSend = [];
    double lastSendTime;

    /// Where reports go. Nobody gets any without it.
    public Uri? Endpoint { get; init; }

    /// Frame times of the present ten seconds, by the frame's number.
    public IReadOnlyDictionary<long, float> Gathered => toSend;

    public void Add(float seconds)
    {
        if (toSend.Count == 0 && lastSendTime == 0)
            lastSendTime = Time.UnscaledNow;
        if (Time.UnscaledNow - lastSendTime > TimeInterval)
            Send();
        toSend[Time.Frame] = seconds;
    }

    public void Send()
    {
        toSend.Clear();
        lastSendTime = Time.UnscaledNow;
    }

    public async Task SendCommand(string report)
    {
        if (Endpoint is null)
            return;
        var address = $"{Endpoint}?guid={myGUID}&networkId={Device.Platform}"
            + $"&version={Uri.EscapeDataString(Device.GameVersion)}&device={Uri.EscapeDataString(device.Name)}";
        try
        {
            using var client = new HttpClient();
            using var answer = await client.PostAsync(new Uri(address), new StringContent(report, Encoding.UTF8, "text/json"));
            answer.EnsureSuccessStatusCode();
            Log.Info($"RPC {report} executed{Environment.NewLine}{await answer.Content.ReadAsStringAsync()}");
        }
        catch (Exception failure) when (failure is HttpRequestException or TaskCanceledException)
        {
            Log.Error($"{address}{Environment.NewLine}{failure.Message}");
        }
    }
}
