namespace Cloudlift.Game.Network;

/// The way to the server and its files. Made when first used, since most games are played without.
public sealed class Connection : IDisposable
{
    /// Seconds without a sign of life until a request counts as cut off.
    public const int LongestSilence = 10;

    readonly Lazy<HttpClient> client;

    public Connection(GameConfig config) => client = new(() => new HttpClient(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromSeconds(5),
        AllowAutoRedirect = false, // who the player is concerns no other server
        UseProxy = !(Uri.TryCreate(config.BaseRpcUrl, UriKind.Absolute, out var server) && server.IsLoopback),
    }) { Timeout = TimeSpan.FromSeconds(LongestSilence) });

    /// An answer that tells of an error is none.
    public async Task<HttpResponseMessage> Send(HttpRequestMessage request, HttpCompletionOption completion)
    {
        var response = await client.Value.SendAsync(request, completion).ConfigureAwait(false);
        if (response.IsSuccessStatusCode)
            return response;
        using (response)
            throw new HttpRequestException($"HTTP status {(int)response.StatusCode}");
    }

    /// What may go wrong between two computers, and addresses that are none.
    public static bool IsTrouble(Exception failure) =>
        failure is HttpRequestException or IOException or OperationCanceledException or InvalidOperationException or UriFormatException or FormatException or ObjectDisposedException or NotSupportedException;

    public void Dispose()
    {
        if (client.IsValueCreated)
            client.Value.Dispose();
    }
}
