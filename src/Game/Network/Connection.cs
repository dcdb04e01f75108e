using System.Diagnostics;

namespace Cloudlift.Game.Network;

/// The way to the server and its files. Made when first used, since most games are played without. However slowly an answer
/// comes, it is waited for while it comes.
public sealed class Connection : IDisposable
{
    /// Seconds without a sign of life until a request counts as cut off.
    const int LongestSilence = 10;

    /// Seconds for a whole answer: one that comes byte by byte is none. Files may take longer, behind the game.
    const int LongestTime = 30;

    /// No state of a player and no index of files comes near.
    const int LongestAnswer = 16 << 20;

    readonly Lazy<HttpClient> client;

    public Connection(GameConfig config) => client = new(() => new HttpClient(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromSeconds(5),
        AllowAutoRedirect = false, // who the player is concerns no other server
        UseProxy = !(Uri.TryCreate(config.BaseRpcUrl, UriKind.Absolute, out var server) && server.IsLoopback),
    }) { Timeout = TimeSpan.FromSeconds(LongestSilence) });

    /// The whole answer; one that tells of an error is none.
    /// <param name="longest">bytes at which reading ends: the answer is another one than was hoped for</param>
    /// <param name="received">hears how many bytes are here</param>
    /// <param name="seconds">that the whole answer may take</param>
    public async Task<byte[]> Read(HttpRequestMessage request, long longest = LongestAnswer,
        Action<int>? received = null, double seconds = double.PositiveInfinity)
    {
        if (!IsSafe(request.RequestUri))
            throw new HttpRequestException($"{request.RequestUri} is refused: over http anybody on the way could read it. Only https leads to another computer");
        using var response = await client.Value.SendAsync(request, HttpCompletionOption.ResponseHeadersRead).ConfigureAwait(false);
        if (!response.IsSuccessStatusCode)
            throw new HttpRequestException($"HTTP status {(int)response.StatusCode}");
        using var silence = new CancellationTokenSource();
        var stream = await response.Content.ReadAsStreamAsync(silence.Token).ConfigureAwait(false);
        var (bytes, part, since) = (new MemoryStream(), new byte[64 << 10], Stopwatch.GetTimestamp());
        while (bytes.Length < longest)
        {
            silence.CancelAfter(TimeSpan.FromSeconds(Math.Clamp(seconds - Stopwatch.GetElapsedTime(since).TotalSeconds, 0, LongestSilence)));
            var length = await stream.ReadAsync(part, silence.Token).ConfigureAwait(false);
            if (length == 0)
                break;
            bytes.Write(part, 0, length);
            received?.Invoke((int)bytes.Length);
        }
        return bytes.ToArray();
    }

    /// On the way to another computer nobody may listen.
    public static bool IsSafe(Uri? address) =>
        address is { IsAbsoluteUri: true } && (address.Scheme == Uri.UriSchemeHttps || address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    public async Task<string> ReadText(HttpRequestMessage request)
    {
        // Unlike a decoder it leaves out the mark that some programs put before a text.
        using var text = new StreamReader(new MemoryStream(await Read(request, seconds: LongestTime).ConfigureAwait(false)));
        return await text.ReadToEndAsync().ConfigureAwait(false);
    }

    /// What may go wrong between two computers, and addresses that are none.
    public static bool IsTrouble(Exception failure) =>
        failure is HttpRequestException or IOException or OperationCanceledException or InvalidOperationException
            or UriFormatException or FormatException or ObjectDisposedException or NotSupportedException;

    public void Dispose()
    {
        if (client.IsValueCreated)
            client.Value.Dispose();
    }
}
