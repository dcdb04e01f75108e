/*
 * Posts commands to the game server and turns the outcome into a ServerReply. The public methods
 * build the body and the headers on the caller's thread, since the clock and the settings are read
 * there, and give both to Send, which does the network work on the thread pool. SendNoCnt goes out
 * without user id and signature; the other two add them. A signature covers the exact text of the
 * body, so nothing may change the body once it is signed.
 */
using System.Globalization;
using System.Net.Http.Headers;
using System.Text;
using Cloudlift.Engine.Diagnostics;
using Cloudlift.Game.Model;
using Cloudlift.Game.Transactions;

namespace Cloudlift.Game.Network;

public sealed class NetworkController(GameConfig config, IPlayerSettings settings, CommandTimer clock, Connection connection) : INetworkCommand
{
    /// Around the token in what is signed. The server has the same.
    const string BeforeToken = ":", AfterToken = "::";

    static readonly string Version = typeof(NetworkController).Assembly.GetName().Version?.ToString(3) ?? "";

    public Task<ServerReply> SendNoCnt(string commandName, params ReadOnlySpan<(string Name, object Value)> arguments) =>
        Send(commandName, Batch.CreateJsonString(clock, commandName, arguments), Headers());

    public Task<ServerReply> SendJson(string commandName, params ReadOnlySpan<(string Name, object Value)> arguments)
    {
        var body = Batch.CreateJsonString(clock, commandName, arguments);
        return Send(commandName, body, [.. Headers(), .. Signature(body)]);
    }

    /// <summary>
    /// The game version and the library version come from the batch, not from what runs now; only a
    /// null Version is replaced by the running one.
    /// </summary>
    public Task<ServerReply> SendBatch(BatchData batch) => Send($"batch up to {batch.MaxCommandId}", batch.BatchEncoded,
        [.. Headers(batch.Version), ("X-Library-Version", batch.LibVersion.ToString(CultureInfo.InvariantCulture)), .. Signature(batch.BatchEncoded)]);

    static (string, string)[] Headers(string? version = null) =>
    [
        ("X-Application-Version", version ?? Version),
        ("X-Auth-Application-Id", GameConfig.ApplicationId),
        ("X-Auth-Network-Ident", GameConfig.Platform),
    ];

    (string, string)[] Signature(string body) =>
    [
        ("X-Auth-User-Id", settings.UserId.ToString(CultureInfo.InvariantCulture)),
        ("X-Auth-Signature", Cryptography.GetMd5Hash(BeforeToken + settings.AuthToken + AfterToken + body)),
    ];

    /// All that belongs to the main thread has been read when this begins; the rest may take its time.
    Task<ServerReply> Send(string what, string body, (string Name, string Value)[] headers) => Task.Run(async () =>
    {
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, config.BaseRpcUrl) { Content = new ByteArrayContent(Encoding.UTF8.GetBytes(body)) };
            request.Content.Headers.ContentType = new MediaTypeHeaderValue("text/json");
            foreach (var (name, value) in headers)
                request.Headers.Add(name, value);
            var text = await connection.ReadText(request).ConfigureAwait(false);
            // Shortened for the log alone: the reply carries the full text.
            Log.Info($"[Server] {what} was answered: {Secrets.Hide(Shorten(text))}");
            return new ServerReply(false, text);
        }
        catch (Exception failure) when (Connection.IsTrouble(failure))
        {
            // Only failures that Connection.IsTrouble recognises end up here. The reply then holds
            // the failure's message where an answer would be, so look at IsFailed before reading
            // Text.
            Log.Warning($"[Server] {what} found no answer: {failure.Message}");
            return new ServerReply(true, failure.Message);
        }
    });

    /// A whole state has thousands of entries.
    static string Shorten(string text) => text.Length <= 2000 ? text : $"{text[..2000]}... ({text.Length} characters)";
}
